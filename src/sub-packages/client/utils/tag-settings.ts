import { showModal } from '@/platform/feedback'
import type { Named } from '@/store/records/common'
import { navigate } from '@/utils/navigation'

/** The customers who carry a tag, as its row in the settings tells of them. */
export const carriersOf = (customers: readonly { name: string }[] = [], count = customers.length) => ({
  count: `(${count})`,
  hint: customers.map(({ name }) => name).join('，') || '---',
})

export const confirmRemoval = () =>
  showModal({ title: '温馨提示', content: '确定要删除吗？', isDanger: true })

/** How the page of a tag's customers is told the kind of the tag. */
export const TagKind = { customer: 'adds', condition: 'setting' } as const

export const openCarriers = (rightText: string, { id, name }: Partial<Named>) =>
  navigate({ url: '/sub-packages/client/pages/client/edit-tag', data: { rightText, id, name } })
