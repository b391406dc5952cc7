// A separate module, so that the viewer is loaded only on first use.
export { showImagePreview } from 'vant'
