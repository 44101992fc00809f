import { ref, watch } from 'vue'
import { useLoad } from '@/flows/load'
import { usePagedList } from '@/flows/paged-list'
import { showToast } from '@/platform/feedback'
import { onShow } from '@/platform/pages'
import { dispatch } from '@/store'
import { DepositAuditStatus } from '@/utils/wallet-codes'

type FlowFilter = Partial<
  Record<'id' | 'year' | 'type' | 'accountType' | 'auditStatus' | 'walletType' | 'flowType', number>
>

/** In a filter: every status, kind or wallet. */
export const ANY = 0

const SIZE = 10

/** The flows that pass a filter, page by page. With `tellsEmpty` a list without rows is answered with a toast. */
export function useFlowList(
  filter: () => FlowFilter,
  { tellsEmpty = true, isShown = (): boolean => true } = {},
) {
  const list = usePagedList({
    query: filter,
    ask: query => dispatch('depositList', query),
    size: SIZE,
    tellsEnd: true,
    isShown,
  })
  watch(
    () => list.state,
    state => tellsEmpty && state === 'empty' && showToast('暂无更多内容'),
  )
  return list
}

/**
 * Recharge applications under tabs by their audit status, and how many of them wait. The page shows `firstTab`, or the
 * last one, whenever it comes into sight.
 */
export function useApplications(filter: FlowFilter, firstTab?: () => number) {
  const status = ref<number>(ANY)
  const list = useFlowList(() => ({ type: ANY, ...filter, auditStatus: status.value }))
  const waiting = useLoad(async ask => {
    const query = { ...filter, auditStatus: DepositAuditStatus.waiting, page: 1, size: SIZE }
    return (await ask('depositList', query)).total
  })

  function showTab(auditStatus: number): Promise<boolean> {
    status.value = auditStatus
    return list.renew()
  }

  // Rows and count come from one path, which takes one call at a time: the rows first.
  onShow(() => void showTab(firstTab?.() ?? status.value))
  waiting.keepFresh()
  const retry = () => void Promise.all([list.renew(), waiting.load()])

  return { status, list, waiting, showTab, retry }
}
