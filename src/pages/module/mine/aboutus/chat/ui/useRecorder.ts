/*
 * Turns touch events into a sound with its length. `voiceBegin` keeps the pending start in
 * `started`, and `voiceIng` only updates `willStop` from the finger's height. Release, cancel and
 * the end of the scope all go through `finish`, which waits for the start, stops the recording and
 * calls `send` unless cancelled.
 */
import { computed, onScopeDispose, ref } from 'vue'
import type { ChatContent } from '@/data/chat/records'
import { startRecording, type Recording } from '@/platform/audio'
import { toast } from '@/platform/overlays'
import { appWidth } from '@/platform/system'

/** Press-and-hold recording of a voice message; sliding up cancels it. No control uses it yet. */
export function useRecorder(send: (content: ChatContent) => unknown) {
  const recording = ref(false)
  const willStop = ref(false)
  let startY = 0
  let startedAt = 0
  let started: Promise<Recording | void> | undefined

  function voiceBegin({ touches }: TouchEvent): void {
    if (touches.length > 1 || started) return
    startY = touches[0]?.clientY ?? 0
    started = startRecording().then(
      (running) => {
        recording.value = true
        startedAt = Date.now()
        return running
      },
      () => toast('无法使用麦克风'),
    )
  }

  function voiceIng({ touches }: TouchEvent): void {
    const raised = startY - (touches[0]?.clientY ?? startY)
    // The limit is 100/750 of the width, and reaching it exactly already cancels.
    willStop.value = recording.value && raised >= (appWidth() * 100) / 750
  }

  async function finish(cancelled: boolean): Promise<void> {
    const pending = started
    // Cleared before the wait, so a second `finish`, such as the one on disposal, finds nothing to
    // stop or send.
    started = undefined
    const running = await pending
    recording.value = willStop.value = false
    if (!running) return
    // Characters 14 to 18 of the ISO text are minutes and seconds: 65,000 ms gives "01:05".
    const length = new Date(Date.now() - startedAt).toISOString().slice(14, 19)
    const sound = await running.stop().catch(() => toast('录音失败'))
    if (sound && !cancelled) send({ length, url: URL.createObjectURL(sound) })
  }

  const voiceCancel = () => finish(true)
  onScopeDispose(voiceCancel)

  return {
    recording,
    voicePrompt: computed(() => (recording.value ? '松开 结束' : '按住 说话')),
    cancelPrompt: computed(() => (willStop.value ? '松开手指 取消发送' : '手指上滑 取消发送')),
    voiceBegin,
    voiceIng,
    // `willStop` is read here, before `finish` resets it.
    voiceEnd: () => finish(willStop.value),
    voiceCancel,
  }
}
