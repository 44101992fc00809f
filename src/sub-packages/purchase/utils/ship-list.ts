import { computed, reactive } from 'vue'
import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import type { ShipList } from '@/store/records/purchase'
import type { ApiReply } from '@/utils/request'
import { leaveStep } from './leave-step'

export type ShipLine = ShipList['goods_items'][number]

interface ShipStep {
  ship_type: number
  /** The pieces of a line that have had the step, and those that await it. */
  doneCount: (line: ShipLine) => number
  openCount: (line: ShipLine) => number
  success: string
}

const steps = {
  shipping: {
    ship_type: 1,
    doneCount: line => line.ship_count,
    openCount: line => line.send_count,
    success: '发货成功',
  },
  logistics: {
    ship_type: 2,
    doneCount: line => line.ship_logistic_count,
    openCount: line => line.ship_count - line.ship_logistic_count,
    success: '操作成功',
  },
} satisfies Record<string, ShipStep>

/** The lines of the order that the query names, with the pieces chosen for a step: at first all that await it. */
export function useShipList(step: keyof typeof steps) {
  const { id } = useQuery({ id: Number })
  const { ship_type, doneCount, openCount, success } = steps[step]
  const list = useLoad(async ask => (id ? ask('getPurchaseIndexGetShipList', { id, ship_type }) : undefined))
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
  const donePieces = () => rows.value.reduce((pieces, { line }) => pieces + doneCount(line), 0)
  /** How many pieces are done if the last call has arrived, although its reply hasn't. */
  let piecesAfterLostCall: number | undefined

  function finish(news: string): true {
    showToast(news)
    submit.leave(leaveStep, 2000)
    return true
  }

  /** Sends the step and leaves. The server can't tell a repeated part from the next one, so the page finds out. */
  const save = (send: (id: number) => Promise<ApiReply | null | undefined>) =>
    submit.run(async () => {
      if (piecesAfterLostCall) {
        if (!(await list.load())) return false
        if (donePieces() >= piecesAfterLostCall) return finish('上次提交已成功')
      }
      const pieces = piecesOf(orderItems.value)
      piecesAfterLostCall = pieces ? donePieces() + pieces : undefined
      const reply = await send(list.data!.id)
      if (reply) piecesAfterLostCall = undefined
      return reply?.code === 0 && finish(success)
    })

  return { list, rows, orderItems, submit, save }
}

export const piecesOf = (items: readonly { ship_count: number }[]): number =>
  items.reduce((sum, item) => sum + item.ship_count, 0)
