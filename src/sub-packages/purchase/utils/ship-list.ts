import { computed, reactive } from 'vue'
import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import type { ShipList, ShippedLines } from '@/store/records/purchase'
import type { Entry } from '@/utils/entry'
import type { ApiReply } from '@/utils/request'
import { leaveStep } from './leave-step'

export type ShipLine = ShipList['goods_items'][number]

interface ShipStep {
  ship_type: number
  /** The pieces of a line that await the step. */
  openCount: (line: ShipLine) => number
  success: string
}

const steps = {
  shipping: {
    ship_type: 1,
    openCount: line => line.send_count,
    success: '发货成功',
  },
  logistics: {
    ship_type: 2,
    openCount: line => line.ship_count - line.ship_logistic_count,
    success: '操作成功',
  },
} satisfies Record<string, ShipStep>

/** The lines of the order that the query names, with the pieces chosen for a step: at first all that await it. */
export function useShipList(step: keyof typeof steps) {
  const { id } = useQuery({ id: Number })
  const { ship_type, openCount, success } = steps[step]
  const list = useLoad(async ask => (id ? ask('getPurchaseIndexGetShipList', { id, ship_type }) : undefined))
  // After a lost reply it tells whether the pieces have been booked.
  list.keepFresh()
  const changedCounts = reactive(new Map<number, number>())

  const rows = computed(() =>
    (list.data?.goods_items ?? []).map(line => ({
      line,
      max: openCount(line),
      value: Math.min(changedCounts.get(line.id) ?? Infinity, openCount(line)),
      onInput: (count: number) => void changedCounts.set(line.id, count),
    })),
  )
  const orderItems = computed(() =>
    rows.value.filter(row => row.value).map(({ line, value }) => ({ id: line.id, ship_count: value })),
  )

  const submit = useSubmit()
  /** The step is under way, or nothing is left to do, as after a try whose reply was lost. */
  const isLocked = computed(() => submit.busy || rows.value.every(row => !row.max))
  /** Sends the step for the chosen pieces and leaves. */
  const save = (send: (shipped: ShippedLines, entry: Entry) => Promise<ApiReply | null | undefined>) =>
    submit.run(async () => {
      const reply = await send({ id: id!, order_items: orderItems.value }, submit.entry)
      if (reply?.code !== 0) return false
      showToast(success)
      submit.leave(leaveStep, 2000)
      return true
    })

  return { list, rows, orderItems, isLocked, save }
}

export const piecesOf = (items: readonly { ship_count: number }[]): number =>
  items.reduce((sum, item) => sum + Number(item.ship_count), 0)
