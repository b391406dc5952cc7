import { loadCode } from '../code'

/**
 * Plays a sound and returns a function that stops it. `ended` runs once when the sound ends, fails
 * or is stopped.
 */
export function playAudio(url: string, ended: () => void): () => void {
  const audio = new Audio(url)
  const stop = () => {
    if (!audio.onended) return
    audio.onended = audio.onerror = null
    audio.pause()
    ended()
  }
  audio.onended = audio.onerror = stop
  audio.play().catch(stop)
  return stop
}

export interface Recording {
  /** Ends the recording and gives it as an MP3. */
  stop: () => Promise<Blob>
}

/** Starts recording from the microphone. Rejects if that is refused. */
export async function startRecording(): Promise<Recording> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  const recorder = new MediaRecorder(stream)
  const recorded = new Promise<Blob>((resolve) => {
    recorder.ondataavailable = ({ data }) => resolve(data)
  })
  recorder.start()
  return {
    async stop() {
      recorder.stop()
      for (const track of stream.getTracks()) track.stop()
      // No browser records MP3 itself.
      const { encodeMp3, SAMPLE_RATE } = await loadCode(() => import('./mp3'))
      const context = new OfflineAudioContext(1, 1, SAMPLE_RATE)
      const sound = await context.decodeAudioData(await (await recorded).arrayBuffer())
      return encodeMp3(sound.getChannelData(0))
    },
  }
}
