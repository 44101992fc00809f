import { useLoad, type Ask } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { onLoad } from '@/platform/pages'

/**
 * The record that a list has handed to its detail page. After a restart of the app nobody has handed one over:
 * then it is looked for in the list again, by the page's `id`.
 */
export function useHanded<T extends { id: number }>(
  handed: Partial<T>,
  readList: (ask: Ask) => Promise<T[] | undefined>,
) {
  const { id } = useQuery({ id: '' })
  const isHanded = handed.id !== undefined && (!id || id === String(handed.id))
  const record = useLoad(
    async ask =>
      isHanded ? (handed as T) : id ? (await readList(ask))?.find(row => id === String(row.id)) : undefined,
    found => !found,
  )
  onLoad(() => void record.load())
  return record
}
