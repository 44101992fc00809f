import type { Ref } from 'vue'
import type { PagedList } from '@/flows/paged-list'

/** Leaving the field with the same text only reloads: the row that the user is tapping must stay under his finger. */
export function searchFor(
  text: string,
  keyword: Ref<string>,
  list: Pick<PagedList<unknown>, 'load' | 'renew'>,
): void {
  const isNew = text !== keyword.value
  keyword.value = text
  void (isNew ? list.renew() : list.load())
}
