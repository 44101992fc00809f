import { computed, reactive, ref } from 'vue'
import { useLoad } from '@/flows/load'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import type { MediaSource } from '@/platform/media'
import { getSystemInfoSync } from '@/platform/system'
import { dispatch } from '@/store'
import { radiusMetres, RuleSwitch } from '@/utils/attendance-codes'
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
  const rule = useLoad(ask => ask('getOutsideDetail'))
  const labels = useLoad(async ask => (await ask('getClockLabelList', { size: 65535, page: 1 })).list)
  const count = useLoad(ask => ask('statGoOutDetail'))
  const labelIndex = ref(0)
  const submit = useSubmit()

  function askFor(missing: string): void {
    showToast(missing)
    draft.isOpen = true
  }

  const clock = () =>
    submit.run(async () => {
      const notes = draft.saved
      const { remark, selectedObj: visited } = notes
      if (!remark) return askFor('请添加打卡备注')
      if (!visited) return askFor('请选择客户/线索')
      if (!notes.imagePaths.length && rule.data?.is_upload_image === RuleSwitch.on)
        return askFor('请上传备注图片')

      // Time and place are those of the tap, however long the photos take.
      const { clockAt, minute } = face.read()
      const where = place.fieldsOf('visit')
      const clockTagId = labels.data?.[labelIndex.value]?.id ?? ''
      const reply = await dispatch(
        'addOutsideRecord',
        {
          clockAt,
          ...where,
          remark,
          imagePaths: await draft.photos.store(),
          equipmentName: getSystemInfoSync().model ?? '',
          objType: visited.type,
          objId: visited.id,
          objUserName: visited.title,
          objUserPhone: phoneOf(visited),
          clockTagId,
        },
        submit.entry,
      )
      if (reply?.code !== 0) return
      tell(visitResult(minute, where.placeName, visited, notes))
      draft.clear()
      void count.load()
    })

  return reactive({
    labels: computed(() => labels.data ?? []),
    labelIndex,
    goOutTimes: computed(() => Number(count.data ?? 0) + 1),
    /** How far the place may be moved on the map, in m. */
    adjust: computed(() => radiusMetres(rule.data?.distance)),
    sourceType: computed((): MediaSource[] =>
      rule.data?.is_take_image === RuleSwitch.off ? ['album', 'camera'] : ['camera'],
    ),
    load: () => [rule, labels, count].forEach(part => void part.load()),
    clock,
  })
}
