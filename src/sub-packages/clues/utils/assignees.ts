/*
 * Offers up to three recent assignees for a lead, always in the same order: inner, company,
 * department.
 */
import type { Assignee } from '@/components/assignee-picker/assignees'
import type { Ask } from '@/flows/load'
import { AssignType } from '@/utils/clue-codes'

export async function recentAssignees(
  ask: Ask,
  id: number | undefined,
  listType: number,
): Promise<Assignee[]> {
  // The second request is keyed by the lead's region, so the two can't run side by side.
  const {
    province_id: provinceId,
    city_id: cityId,
    area_id: areaId,
  } = await ask('getDetail', { id, listType })
  const recent = await ask('getRecentAssignInfo', { provinceId, cityId, areaId })
  const { inner, company, department } = recent ?? {}
  // Spreading a missing entry adds no id, and a row without an id is dropped, so an empty reply
  // gives an empty list.
  return [
    { ...inner, type: '内部策略', typeNum: AssignType.region },
    { ...company, type: '外部策略', typeNum: AssignType.company },
    { ...department, type: '通讯录最近指派', typeNum: AssignType.addressBook },
  ].flatMap(({ id, name = '', type, typeNum }) => (id ? { id, name, type, typeNum } : []))
}
