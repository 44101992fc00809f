/*
 * Runs the form for entering or editing a sweep record. A new record takes its field layout from
 * the lead types, an existing one from its own field groups. The entered values live in two
 * places, the record's form and the field map, and saving joins them. The page calls load first;
 * the save button then checks, sends and leaves.
 */
import { computed } from 'vue'
import { regionIdsOf } from '@/components/address-picker/regions'
import { savedValues } from '@/components/general-form/field'
import { useFieldMap } from '@/components/general-form/field-map'
import { useChecks } from '@/flows/checks'
import { useCommunityPick } from '@/flows/community'
import { useLoad, type Ask } from '@/flows/load'
import { useRecord } from '@/flows/record'
import { useSaveButton } from '@/flows/save-button'
import { showToast } from '@/platform/feedback'
import { dispatch, signedIn } from '@/store'
import type { FieldGroup } from '@/store/records/fields'
import type { SweepFloorPayload } from '@/store/records/sources'
import { navigateBack } from '@/utils/navigation'
import { isMobile } from '@/utils/text'
import { placeOf, withoutPlace } from './sweep'

/** Sweep records have the fields of this type of leads. */
const CONSUMER_TYPE = 2

/**
 * A failed request counts as not new, so it stops the save just as a duplicate does. Only the
 * duplicate gets its message here.
 */
async function isNewPhone(phone: string): Promise<boolean> {
  const reply = await dispatch('checkPhoneExist', { phone })
  if (reply?.code !== 0) return false
  if (reply.data.is_exist === 1) showToast('手机号码重复')
  return reply.data.is_exist !== 1
}

/** The form of a new sweep record, or of the one with this id. */
export function useSweepForm(id: number | undefined) {
  const fields = useFieldMap()
  const pickCommunity = useCommunityPick()

  const layout = useLoad(async ask => {
    const types = await ask('getClueTypeList', { listType: 1 })
    const groups = withoutPlace(types?.find(({ type }) => type === CONSUMER_TYPE)?.field_groups)
    fields.layOut(groups)
    return groups
  })

  async function read(ask: Ask) {
    const sweep = await ask('getSweepFloorDetail', { id })
    const { name, phone, wechat, field_groups = [] } = sweep
    return { name, phone, wechat, regionIds: regionIdsOf(sweep), ...placeOf(field_groups), field_groups }
  }

  // Without an id there is nothing to read, and the form starts in the region of the user's
  // company.
  const record = useRecord(
    () => ({
      name: '',
      phone: '',
      wechat: '',
      regionIds: regionIdsOf(signedIn.value.user.company),
      communityName: '',
      address: '',
      field_groups: [] as FieldGroup[],
    }),
    id ? read : undefined,
  )
  const form = computed(() => record.form)
  const placeCheck = useChecks({ region: () => !form.value.regionIds[0] && '请选择所在区域' })
  // The phone is optional: an empty one passes, and only a filled one must be a mobile number.
  const checks = useChecks(
    { phone: () => form.value.phone && !isMobile(form.value.phone) && '手机号码不正确' },
    { toast: false },
  )

  // The fields come from the record itself, so they can be laid out only once it has loaded.
  async function loadSweep(): Promise<void> {
    if (await record.load()) fields.layOut(withoutPlace(record.form.field_groups))
  }

  const load = () => void (id ? loadSweep() : layout.load())

  // The choice goes to both places: the field map keeps the id that is saved, and the form takes
  // the name and the address, replacing an address typed before. Closing the picker without a
  // choice changes nothing.
  async function chooseCommunity(): Promise<void> {
    const community = await pickCommunity(record.form.regionIds)
    if (!community) return
    fields.chooseCommunity({ id: community.id, name: community.name })
    Object.assign(record.form, { communityName: community.name, address: community.address })
  }

  async function toSave(): Promise<SweepFloorPayload> {
    const entered = await fields.toSave()
    const { name, wechat, phone, regionIds, address, field_groups } = await record.toSave()
    // The other fields stay as they are when they aren't sent.
    const { community_id, house_type } = savedValues(field_groups)
    // What was entered comes last and so wins over the saved community and house type, which only
    // fill in where the field map yields no such key.
    return { id, name, wechat, phone, regionIds, address, field: { community_id, house_type, ...entered } }
  }

  // A missing region ends the attempt before the phone is looked at, and the server is asked about
  // the phone only when the local checks have passed. Returning false leaves the user on the page;
  // only a reply with code 0 leads back.
  const saveButton = useSaveButton(async submit => {
    const { phone } = record.form
    if (!placeCheck.pass() || !checks.pass()) return false
    // The record that a first try may have made has this phone already.
    if (phone && !submit.entry.mayBeSaved && !(await isNewPhone(phone))) return false
    const reply = await dispatch('addOrUpdateSweepFloor', await toSave(), submit.entry)
    if (reply?.code !== 0) return false
    submit.leave(navigateBack)
    return true
  })

  return { record, form, layout, fields, checks, load, chooseCommunity, saveButton }
}
