// A file of its own, so that the viewer is loaded only when pictures are looked at.
export { showImagePreview } from 'vant'
