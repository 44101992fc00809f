/*
 * Holds the required type of a lead and two helpers for ids of staff, one to show them and one to
 * check them.
 */
import type { Person } from '../../../src/store/records/common'
import { type Call } from '../../frame/api'
import * as read from '../../frame/read'
import { ClueType } from '../../model/clues'
import { colleague, staffOf } from '../../model/organisation'

export const typeField = read.oneOf(Object.values(ClueType)).required('请选择线索类型')

/** Those of some people who still work here. */
export function peopleFor({ db, company, link }: Call): (ids: number[]) => Person[] {
  const staff = staffOf(db, company.id).map(({ user_id, name, picture }) => ({
    id: user_id,
    name,
    picture_url: link(picture),
  }))
  // The people come in the order of the ids, and an id that matches no member of staff is dropped.
  return ids => ids.flatMap(id => staff.find(person => person.id === id) ?? [])
}

export function checkStaff({ db, company }: Call, ids: number[]): void {
  for (const id of ids) colleague(db, company.id, id)
}
