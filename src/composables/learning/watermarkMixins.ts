import { onScopeDispose, ref } from 'vue'
import { $bus } from '@/core/bus'
import { watermarkText } from '@/data/files/watermarkText'

/** The text of the screen watermark, and whether it shows: any screen can switch it by the bus. */
export function useWatermarkMixins() {
  const isShown = ref(true)
  onScopeDispose($bus.on('ly-show-watermark', () => (isShown.value = true)))
  onScopeDispose($bus.on('ly-hide-watermark', () => (isShown.value = false)))
  return { canvasText: watermarkText() || '水印', isShown }
}
