import { watch } from 'vue'
import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import type { ApprovalRun } from '@/store/records/approvals'
import type { ContractRecord } from '@/store/records/contracts'
import { ContractStatus } from '@/utils/contract-codes'
import { toCents } from '@/utils/money'
import { isDecorator } from '@/utils/rights'

/** In percent, cut to two decimals: it says 100 only when everything is in. */
export function collectedShare({
  money,
  receivables,
}: Pick<ContractRecord, 'money' | 'receivables'>): number {
  const total = toCents(money)
  return total ? Math.floor((10000 * toCents(receivables)) / total) / 100 : 0
}

export const canChangeStage = (status: number): boolean =>
  status === ContractStatus.signed || status === ContractStatus.inExecution

/** An amount that was typed freely: "" for none or zero, `undefined` for a text that is no amount. */
export function readAmount(typed: string): string | undefined {
  const text = typed.replace(/[,，]/g, '').trim()
  if (text && !/^(\d+\.?\d{0,2}|\.\d{1,2})$/.test(text)) return undefined
  return toCents(text) ? String(Number(text)) : ''
}

const withoutTitle = (run: ApprovalRun): ApprovalRun => ({
  ...run,
  arr_list: run.arr_list?.filter(({ name }) => name !== '合同标题'),
})

/** The contract that the page's query names, with what its tabs show. */
export function useContractDetail() {
  const { id } = useQuery({ id: Number })
  const contract = useLoad(ask => ask('getContractDetail', { id }))
  const log = useLoad(async ask => (await ask('getContractOperate', { id })).list)
  const collections = useLoad(async ask => {
    const { list } = await ask('getMallGetList', {
      contract_id: id,
      first_id: contract.data?.first_id,
      page: 1,
      size: 100,
      order_field: 'updated_at',
      order_type: 'desc',
      data_type: 1,
    })
    return list
  })
  const runs = useLoad(async ask => {
    const all = (await ask('getLogListApproval', { type: 1, approveId: id })) ?? []
    return isDecorator() ? all.map(withoutTitle) : all
  })

  watch(
    () => contract.data,
    data => data && [log, collections].forEach(part => void part.load()),
  )
  runs.keepFresh()
  contract.keepFresh()

  return { contract, log, collections, runs }
}
