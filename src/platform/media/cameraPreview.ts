export interface CameraPreview {
  close: () => void
}

/** Shows the front camera in a video element. Rejects when the user or the device refuses. */
export async function openCameraPreview(video: HTMLVideoElement): Promise<CameraPreview> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'user' } })
  const close = () => stream.getTracks().forEach((track) => track.stop())
  try {
    video.srcObject = stream
    await video.play()
  } catch (error) {
    close()
    throw error
  }
  return { close }
}
