/*
 * Sets up the wallet's part of the world and joins the identity and earning routes. `seed` creates
 * the empty collections first, because `seedWallets` writes straight into them.
 */
import type { Area } from '../../api'
import { earningRoutes, type Batch, type StoredEarning } from './earnings'
import { identityRoutes, type Payee } from './identity'
import { seedWallets } from './seed'

declare module '../../world' {
  interface World {
    wallet: {
      /** By user name. */
      payees: Map<string, Payee>
      /** By id. */
      earnings: Map<string, StoredEarning>
      batches: Batch[]
    }
  }
}

export const walletArea: Area = {
  seed(world) {
    world.wallet = { payees: new Map(), earnings: new Map(), batches: [] }
    seedWallets(world)
  },
  routes: [...identityRoutes, ...earningRoutes],
}
