import { useLoad, type Ask } from '@/flows/load'
import { useQuery } from '@/flows/query'

/**
 * The record that a list has handed to its detail page. When something may have changed since, or the app was
 * restarted, it is looked for in the list again.
 */
export function useHanded<T extends { id: number }>(
  handed: Partial<T>,
  readList: (ask: Ask) => Promise<T[] | undefined>,
) {
  const { id = String(handed.id ?? '') } = useQuery({ id: String })
  let first = id === String(handed.id) ? (handed as T) : undefined
  const record = useLoad(
    async ask => {
      const given = first
      first = undefined
      return given ?? (id ? (await readList(ask))?.find(row => id === String(row.id)) : undefined)
    },
    found => !found,
  )
  record.keepFresh()
  return record
}
