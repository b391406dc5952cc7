import { addToStore } from '@/core/store'
import type { BankCard } from './records'

const defaults = () => ({
  /** Handed to the card form here, so that the card stays out of the browser's history. */
  editedBankCard: undefined as BankCard | undefined,
})
addToStore(defaults)

declare module '@/core/store' {
  interface Store extends ReturnType<typeof defaults> {}
}
