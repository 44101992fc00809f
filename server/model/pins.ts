import * as read from '../frame/read'

// Leads and partners keep who has pinned them to the top of his lists.

/** The rows that the user has pinned, then the others, each in the order that they had. */
export function pinnedFirst<T extends { top_user_ids: number[] }>(rows: T[], user_id: number): T[] {
  const isPinned = (row: T) => Number(row.top_user_ids.includes(user_id))
  return rows.toSorted((a, b) => isPinned(b) - isPinned(a))
}

/** 1 pins a record and 2 takes the pin away. */
export const pinField = read.oneOf([1, 2]).map(code => code === 1)

export function withPin(user_ids: number[], user_id: number, pinned: boolean): number[] {
  const others = user_ids.filter(id => id !== user_id)
  return pinned ? [...others, user_id] : others
}
