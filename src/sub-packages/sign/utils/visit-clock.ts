/*
 * Clocks a visit from the draft's notes, the clock face's time and the place, and offers the page
 * its labels, visit number and photo sources. A tap checks the notes, builds a record or takes up
 * the unanswered one of the same day, stores that try and only then sends it. The answer decides
 * whether the try is kept, dropped or cleared together with its notes. The draft outlives the
 * page, so a later tap can continue the same try.
 */
import { computed, reactive, ref } from 'vue'
import { useLoad } from '@/flows/load'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import type { MediaSource } from '@/platform/media'
import { getSystemInfoSync } from '@/platform/system'
import { dispatch } from '@/store'
import type { OutsideRule } from '@/store/records/attendance'
import { radiusMetres, RuleSwitch } from '@/utils/attendance-codes'
import { dayText } from '@/utils/dates'
import { newEntry } from '@/utils/entry'
import type { ClockFace } from './clock-face'
import type { ClockPlace } from './clock-place'
import { visitResult, type ClockResult } from './clock-result'
import type { VisitDraft } from './visit-draft'
import { phoneOf } from './visited'

/** Clocking a visit to a customer or lead. */
export function useVisitClock(
  face: ClockFace,
  place: ClockPlace,
  draft: VisitDraft,
  tell: (result: ClockResult) => void,
) {
  // Without a rule from the server, photos may come from the album as well as the camera.
  const rule = useLoad(
    async (ask): Promise<Partial<OutsideRule>> =>
      (await ask('getOutsideDetail')) ?? { is_take_image: RuleSwitch.off },
  )
  const labels = useLoad(async ask => (await ask('getClockLabelList', { size: 65535, page: 1 })).list)
  const count = useLoad(ask => ask('statGoOutDetail'))
  const parts = [rule, labels, count]
  for (const part of parts) part.keepFresh()
  const submit = useSubmit()

  const pickedLabel = ref<number>()
  const labelIndex = computed({
    // A visit that is tried again keeps its label.
    get: () => pickedLabel.value ?? Math.max(0, indexOfLabel(draft.saved.tried?.record?.clockTagId)),
    set: index => (pickedLabel.value = index),
  })
  // An unknown label gives -1, which labelIndex raises to 0, the first label.
  const indexOfLabel = (label?: number | '') => (labels.lastRead ?? []).findIndex(({ id }) => id === label)

  function askFor(missing: string): void {
    showToast(missing)
    draft.isOpen = true
  }

  const clock = () =>
    submit.run(async () => {
      // The draft replaces its saved notes instead of changing them, so this object stays as it
      // was at the tap, through the waits below.
      const notes = draft.saved
      const { remark, selectedObj: visited } = notes
      if (!remark) return askFor('请添加打卡备注')
      if (!visited) return askFor('请选择客户/线索')
      if (!notes.imagePaths.length && rule.lastRead?.is_upload_image === RuleSwitch.on)
        return askFor('请上传备注图片')

      const day = dayText()
      const tried = notes.tried?.day === day ? notes.tried : undefined
      const clockTagId = labels.lastRead?.[labelIndex.value]?.id ?? ''
      // Only a label picked by hand can differ here; the preselected one never forces a new
      // record.
      const hasOtherLabel = pickedLabel.value !== undefined && tried?.record?.clockTagId !== clockTagId
      // A repeated try sends the same record, with its first time and place. Another label, or
      // notes changed since, build a new one, though the entry and its key stay.
      const record = (!hasOtherLabel && tried?.record) || {
        clockAt: face.read().clockAt,
        ...place.fieldsOf('visit'),
        remark,
        equipmentName: getSystemInfoSync().model ?? '',
        objType: visited.type,
        objId: visited.id,
        objUserName: visited.title,
        objUserPhone: phoneOf(visited),
        clockTagId,
        // They come last: time and place are those of the tap, however long the photos take.
        imagePaths: await draft.photos.store(),
      }

      const entry = tried?.entry ?? newEntry()
      const { key } = entry
      // Stored before sending, so that the key is still there if the page is left without an
      // answer. The flag is set on this copy; the check after a failure reads the entry that was
      // handed to dispatch.
      draft.keepTry({ day, entry: { key, mayBeSaved: true }, record })
      const reply = await dispatch('addOutsideRecord', record, entry).catch((error: unknown) => {
        // It never left the phone.
        if (!entry.mayBeSaved) draft.keepTry()
        throw error
      })
      // Without a reply the outcome is unknown, so the try stays for the next tap. A refusal drops
      // it, and the next tap gets a new entry.
      if (!reply) return
      if (reply.code !== 0) return draft.keepTry()
      const label = labels.lastRead?.find(({ id }) => id === record.clockTagId)?.name ?? ''
      tell(visitResult(label, record.clockAt.slice(11), record.placeName, visited, notes))
      place.unpin('visit')
      draft.clear(key)
    })

  return reactive({
    labels: computed(() => labels.lastRead ?? []),
    labelIndex,
    goOutTimes: computed(() => Number(count.lastRead ?? 0) + 1),
    /** How far the place may be moved on the map, in m. */
    adjust: computed(() => radiusMetres(rule.lastRead?.distance)),
    sourceType: computed((): MediaSource[] =>
      rule.lastRead?.is_take_image === RuleSwitch.off ? ['album', 'camera'] : ['camera'],
    ),
    load: () => parts.forEach(part => void part.load()),
    clock,
  })
}
