/*
 * Checks that bus events switch `isShown` while the scope lives, and that stopping the scope
 * unsubscribes: the last hide event must change nothing.
 */
import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { $bus } from '@/core/bus'
import { useWatermarkMixins } from './watermarkMixins'

test('other screens can hide and show the watermark while its page is open', () => {
  const scope = effectScope()
  const { isShown } = scope.run(useWatermarkMixins)!
  $bus.emit('ly-hide-watermark')
  expect(isShown.value).toBe(false)
  $bus.emit('ly-show-watermark')
  scope.stop()
  $bus.emit('ly-hide-watermark')
  expect(isShown.value).toBe(true)
})
