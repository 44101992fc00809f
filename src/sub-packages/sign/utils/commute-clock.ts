import { computed, reactive, ref, watch } from 'vue'
import { useLoad, type LoadState } from '@/flows/load'
import { useSubmit } from '@/flows/submit'
import { showModal, showToast } from '@/platform/feedback'
import { useIsOnTop } from '@/platform/pages'
import { dispatch } from '@/store'
import type { CommuteClocking, CommuteRule } from '@/store/records/attendance'
import { ClockStatus, CommuteType } from '@/utils/attendance-codes'
import { dayText } from '@/utils/dates'
import { newEntry } from '@/utils/entry'
import type { ClockFace } from './clock-face'
import type { ClockPlace } from './clock-place'
import { commuteResult, type ClockResult } from './clock-result'
import { withoutSeconds } from './commute-rule'

/** Empty as long as the company has set none. */
export const useCommuteRule = () =>
  useLoad(async (ask): Promise<Partial<CommuteRule>> => (await ask('getCommuteDetail')) ?? {})
export const useTodayStatus = () => useLoad(ask => ask('getStatus'))

const withoutPlace = {
  title: '没有取到位置',
  content: '更新后的打卡记录将没有位置。',
  confirmText: '仍要更新',
}

/** Clocking on and off work. */
export function useCommuteClock(face: ClockFace, place: ClockPlace, tell: (result: ClockResult) => void) {
  const rule = useCommuteRule()
  const today = useTodayStatus()
  today.keepFresh()
  const submit = useSubmit()
  const isOnTop = useIsOnTop()
  const asksEarlyLeave = ref(false)
  // On another day he is to clock on, and after a lost reply he may have clocked off.
  watch(
    () => `${today.lastRead?.status} ${today.lastRead?.date}`,
    () => (asksEarlyLeave.value = false),
  )
  const isUpdating = ref(false)
  let record: CommuteClocking
  let day = dayText()

  async function locate(): Promise<void> {
    await rule.load()
    // Without the network the rule that is known still tells where the workplace is.
    if (rule.data) await place.locate(rule.data)
    else place.hasFailed = rule.state !== 'loading'
  }

  const send = (type: number) =>
    submit.run(async () => {
      // Clocking off again replaces the record. Clocking on counts once: after a lost reply the same goes out again,
      // until the server has told what it holds.
      const entry = type === CommuteType.onWork ? today.entry : newEntry()
      if (!entry.mayBeSaved) {
        if (!place.inCircle) return showToast('未在打卡范围')
        record = { type, clockAt: face.read().clockAt, ...place.fieldsOf('commute') }
      }
      const { clockAt, placeName } = record
      const reply = await dispatch('addOrUpdateCommuteRecord', record, entry)
      if (reply?.code !== 0) return
      asksEarlyLeave.value = false
      place.unpin('commute')
      tell(commuteResult(record.type, clockAt.slice(11), placeName, reply.data?.abnormal_type))
    })

  function clockOff(): void {
    if (face.read().minute < withoutSeconds(rule.data?.off_work_time)) asksEarlyLeave.value = true
    else void send(CommuteType.offWork)
  }

  /** The done screen shows no place, so the new record is made where the phone is now. */
  async function update(): Promise<void> {
    isUpdating.value = true
    place.forget()
    await locate()
    isUpdating.value = false
    if (!isOnTop()) return
    // The old record may have a position.
    const losesPlace = place.inCircle && !place.located
    if (!losesPlace || (await showModal(withoutPlace))) clockOff()
  }

  const isOnWorkNext = computed(() => today.data?.status === ClockStatus.onWorkNext)

  function clock(): void {
    const opensAt = isOnWorkNext.value ? rule.data?.on_work_start_time : rule.data?.off_work_start_time
    if (opensAt && face.read().second < opensAt) showToast('未到可打卡时间')
    else if (isOnWorkNext.value) void send(CommuteType.onWork)
    else clockOff()
  }

  return reactive({
    state: computed((): LoadState => (today.state === 'ready' ? rule.state : today.state)),
    status: computed(() => today.data?.status),
    offClockAt: computed(() => today.data?.date),
    /** What the button says. */
    words: computed(() => {
      const { on_work_time, off_work_time } = rule.data ?? {}
      return isOnWorkNext.value
        ? { title: '上班打卡', hint: on_work_time && `请在${on_work_time}之前打卡` }
        : { title: '下班打卡', hint: off_work_time && `请在${off_work_time}之后打卡` }
    }),
    asksEarlyLeave,
    load(): void {
      void locate()
      // By yesterday's status, the first tap of the day would clock off.
      const isSameDay = day === dayText()
      day = dayText()
      void (isSameDay ? today.load() : today.renew())
    },
    locate,
    clock,
    isUpdating,
    update,
    confirmEarlyLeave: () => send(CommuteType.offWork),
  })
}
