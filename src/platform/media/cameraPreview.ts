export interface CameraPreview {
  /** What the camera sees now, as the data URL of a small JPEG. */
  picture: () => string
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
  return {
    close,
    picture: () => {
      const canvas = document.createElement('canvas')
      canvas.width = video.videoWidth
      canvas.height = video.videoHeight
      canvas.getContext('2d')?.drawImage(video, 0, 0)
      return canvas.toDataURL('image/jpeg', 0.4)
    },
  }
}
