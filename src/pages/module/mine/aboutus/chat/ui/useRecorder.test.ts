/*
 * Takes one recorder through two holds on fake timers, the first cancelled and the second sent.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useRecorder } from './useRecorder'

vi.mock('@/platform/audio', () => ({
  startRecording: async () => ({ stop: async () => new Blob() }),
}))
const touchAt = (clientY: number) => ({ touches: [{ clientY }] }) as unknown as TouchEvent

test('a recording is sent with its length, unless the finger has slid up', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('document', { body: { clientWidth: 375 } })
  const send = vi.fn()
  const recorder = effectScope().run(() => useRecorder(send))!

  // With a width of 375 the limit is 375 * 100 / 750 = 50: from 600, 550 is raised by 50 and
  // cancels, 551 by 49 and sends.
  for (const [endY, prompt] of [
    [550, '松开手指 取消发送'],
    [551, '手指上滑 取消发送'],
  ] as const) {
    recorder.voiceBegin(touchAt(600))
    // The async variant also lets the start promise settle, without which `voiceIng` would see no
    // recording.
    await vi.advanceTimersByTimeAsync(65_000)
    recorder.voiceIng(touchAt(endY))
    expect(recorder.cancelPrompt.value).toBe(prompt)
    await recorder.voiceEnd()
  }
  expect(send.mock.calls).toEqual([[{ length: '01:05', url: expect.stringMatching(/^blob:/) }]])
})
