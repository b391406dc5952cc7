import type { MediaDevice, MediaSource } from '.'

const pick = (accept: string, source: MediaSource, multiple: boolean) =>
  new Promise<File[]>((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = multiple
    input.hidden = true
    // Phones open the camera at once; a browser without one asks for a file.
    if (source === 'camera') input.setAttribute('capture', 'environment')
    const end = () => {
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.onchange = end
    // Older browsers don't report a cancelled pick, which then never ends. The user's next tap would
    // be no sign of it: the picker may still be opening, or the photo may be on its way.
    input.oncancel = end
    // Some browsers discard an input that is not in the document.
    document.body.append(input)
    input.click()
  })

export const webMedia: MediaDevice = {
  // Browsers ask for the permission when the camera opens.
  cameraAllowed: async () => true,
  pictures: (source, most) => pick('image/*', source, source === 'album' && most > 1),
  video: (source) => pick('video/*', source, false),
}
