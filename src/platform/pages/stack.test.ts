import { expect, test, vi } from 'vitest'
import { appHidden, appShown, onAppShow, whileAway } from './stack'

test('the return from the camera is no return to the app, but later ones are', () => {
  const shown = vi.fn()
  onAppShow(shown)
  // In an older browser a cancelled photo never ends.
  void whileAway(() => new Promise(() => undefined))
  appHidden()
  appShown()
  expect(shown).not.toHaveBeenCalled()
  appHidden()
  appShown()
  expect(shown).toHaveBeenCalledOnce()
})
