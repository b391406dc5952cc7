import { shallowReactive } from 'vue'
import { loadCode, type CodeError } from '.'
import { reloadApp } from './reload'

export interface Code<Module> {
  module: Module | undefined
  state: 'loading' | 'done' | 'failed'
  /** Starts a `lazy` load. */
  load: () => Promise<void>
  /** For 重试: loads again, and reloads the app if nothing else helps. */
  retry: () => Promise<void>
}

/** Loads the code of a view, which shows "加载失败" and 重试 itself while `state` is `failed`. */
export function useCode<Module>(load: () => Promise<Module>, { lazy = false } = {}): Code<Module> {
  const code: Code<Module> = shallowReactive({
    module: undefined,
    state: 'loading',
    load: async () => void (await attempt()),
    retry: async () => {
      if ((await attempt())?.needsReload) await reloadApp()
    },
  })

  async function attempt(): Promise<CodeError | undefined> {
    if (code.state === 'failed') code.state = 'loading'
    try {
      code.module = await loadCode(load, { quiet: true })
      code.state = 'done'
      return undefined
    } catch (error) {
      console.error(error)
      code.state = 'failed'
      return error as CodeError
    }
  }

  if (!lazy) void code.load()
  return code
}
