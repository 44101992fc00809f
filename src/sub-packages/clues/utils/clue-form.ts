/*
 * Holds the state of the page on which a lead is entered or edited. For an edit, the saved lead is
 * read into the record, then handed on to the source choice and the field map; a new lead starts
 * blank and has the lead types asked for instead. What the user enters is spread over these three,
 * so `toSave` has to bring them together. It doesn't check the form itself: that is what `isValid`
 * is for.
 */
import { computed, watch } from 'vue'
import { regionIdsOf, regionsOf } from '@/components/address-picker/regions'
import { savedValues } from '@/components/general-form/field'
import { FOR_FORMS, useFieldMap } from '@/components/general-form/field-map'
import { useSourceChoice } from '@/components/source-rows/source-choice'
import { useChecks } from '@/flows/checks'
import { useLoad, type Ask } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { useRecord } from '@/flows/record'
import { showToast } from '@/platform/feedback'
import { useIsOnTop } from '@/platform/pages'
import { signedIn } from '@/store'
import type { CluePayload, ClueTypeRecord } from '@/store/records/clues'
import type { Named } from '@/store/records/common'
import type { FieldGroup } from '@/store/records/fields'
import { ListType, SystemTagType } from '@/utils/clue-codes'
import { isBrand } from '@/utils/rights'
import { isMobile, isPlainName } from '@/utils/text'

const LONGEST_NAME = 20

/**
 * Gives the first fault found, or false when there is none. Exactly 20 characters still pass, 21
 * don't.
 */
function nameFault(name: string): string | false {
  if (!name) return '请输入姓名'
  if (name.length > LONGEST_NAME) return '字数不超过20个字'
  return !isPlainName(name) && '只能输入中英文或数字'
}

/** In one list, a source and its second level are only ever saved together. */
const bothLevels = (first?: Partial<Named>, second?: Partial<Named>) => ({
  source: [first?.id, first?.name, second?.name ? second.id : '', second?.name ?? ''] as [
    id: number | undefined,
    name: string | undefined,
    secondId: number | '',
    secondName: string,
  ],
})

/** The form of a new lead, or of the one that the page's query names. */
export function useClueForm() {
  const query = useQuery({ id: Number, type: Number, actionType: '' })
  // An id counts only together with the action 'edit'; with any other action the form is that of a
  // new lead.
  const id = query.actionType === 'edit' ? query.id : undefined
  const listType = query.type ?? ListType.mine
  const { company } = signedIn.value.user
  const asksType = isBrand()
  const fields = useFieldMap()
  const source = useSourceChoice(ask =>
    ask('getSystemTagList', { type: SystemTagType.source, listType: FOR_FORMS }),
  )
  const types = useLoad(ask => ask('getClueTypeList', { listType: 1 }))

  // Turns the server's lead into the shape of the form, so that a saved lead and a blank one have
  // the same keys.
  async function read(ask: Ask) {
    const clue = await ask('getDetail', { id, listType })
    const { type, type_name: typeName, name, phone, wechat, field_groups = [] } = clue
    return {
      ...{ type, typeName, name, phone, wechat, field_groups },
      ...bothLevels(
        { id: clue.source_id, name: clue.source_name },
        { id: clue.source_rel_id, name: clue.source_rel_name },
      ),
      regionIds: regionIdsOf(clue),
      regionName: clue.region_name,
    }
  }

  // A new lead starts with the region of the user's company, and without an id there is nothing to
  // read.
  const record = useRecord(
    () => ({
      type: '' as number | '',
      typeName: '',
      name: '',
      phone: '',
      wechat: '',
      field_groups: [] as FieldGroup[],
      ...bothLevels(),
      regionIds: regionIdsOf(company),
      regionName: '',
    }),
    id ? read : undefined,
  )
  const form = computed(() => record.form)

  // Each check gives a message or something falsy. The phone may stay empty, but one that is
  // entered must be valid.
  const checks = useChecks(
    {
      typeName: () => asksType && !form.value.typeName && '请选中线索类型',
      name: () => nameFault(form.value.name),
      sourceName: () => !source.first?.name && '请选择线索来源',
      activeName: () => source.hasSecond && !source.second && '请选择',
      regionIds: () => !form.value.regionIds[0] && '请选择所在区域',
      phone: () => form.value.phone && !isMobile(form.value.phone) && '手机号码不正确',
    },
    { toast: false },
  )

  // The fields to fill in depend on the type, so they are laid out anew with each choice.
  function chooseType({ type, name, field_groups }: ClueTypeRecord): void {
    Object.assign(record.form, { type, typeName: name })
    fields.layOut(field_groups)
  }
  // A single type on offer is chosen for the user. `load` asks for the types only for a new lead,
  // so this doesn't replace the type of a saved one.
  watch(
    () => types.data,
    offered => offered?.length === 1 && chooseType(offered[0]!),
  )

  async function loadClue(): Promise<void> {
    if (!(await record.load())) return
    const [firstId, first = '', secondId, second] = record.form.source
    // A lead without a second level has '' as its id, which becomes 0 here, with an empty name.
    source.restore({ id: firstId!, name: first }, { id: Number(secondId), name: second })
    fields.layOut(record.form.field_groups)
  }

  async function load(): Promise<void> {
    // Not awaited: the lead or the types are read beside the tags and sources, so `load` may
    // resolve before they have arrived.
    void (id ? loadClue() : types.load())
    await fields.loadTags()
    await source.sources.load()
  }

  const isOnTop = useIsOnTop()
  function isValid(): boolean {
    // With regions [0, 0, 0] the checks don't run and a toast tells the reason. Otherwise the
    // record must be ready too, so a lead that hasn't been read can't pass.
    if (form.value.regionIds.some(Boolean)) return record.ready && checks.pass()
    // The user may have left the page by now, so the message then also says that nothing was
    // saved.
    showToast(isOnTop() ? '请选择所在区域' : '没有保存：请选择所在区域', { icon: 'error' })
    return false
  }

  async function toSave(): Promise<CluePayload> {
    // The source choice lives outside the record, so it must be copied into the form before
    // `record.toSave` takes the values.
    Object.assign(record.form, bothLevels(source.first, source.second))
    const entered = await fields.toSave()
    const { type, name, wechat, phone, regionIds, field_groups, ...saved } = await record.toSave()
    // The gap skips the name of the first level, which isn't sent; the second level goes with id
    // and name.
    const [sourceId, , sourceRelId, sourceRelName] = saved.source
    const regionNames = regionsOf(regionIds).map(region => region.name)
    // Entered values lie over the saved ones, so a field that the form doesn't hand over keeps its
    // saved value.
    return {
      ...{ id, type, name, wechat, phone, regionIds, sourceId, sourceRelId, sourceRelName },
      // Until the regions have reached the phone, nobody can choose another one.
      regionName: regionNames.join('_') || saved.regionName,
      field: { ...savedValues(field_groups), ...entered },
    }
  }

  return {
    id,
    listType,
    record,
    form,
    asksType,
    types,
    chooseType,
    source,
    fields,
    checks,
    load,
    isValid,
    toSave,
  }
}
