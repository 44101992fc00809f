import { onScopeDispose, shallowReactive } from 'vue'
import { onShow } from '@/platform/pages'
import { formatDate } from '@/utils/dates'

export type ClockFace = ReturnType<typeof useClockFace>

/** The time on the button. Timers stand still while the phone sleeps, so nothing is decided by an old reading. */
export function useClockFace() {
  const face = shallowReactive({
    /** "HH:mm". */
    nowTime: '',
    /** Sets the face, and tells the same moment as a record takes it and as the rule's times are written. */
    read() {
      const now = formatDate(new Date())
      face.nowTime = now.slice(11, 16)
      return { clockAt: now.slice(0, 16), minute: face.nowTime, second: now.slice(11) }
    },
  })
  face.read()
  const ticking = setInterval(face.read, 3000)
  onScopeDispose(() => clearInterval(ticking))
  onShow(face.read)
  return face
}
