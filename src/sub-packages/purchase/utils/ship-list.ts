import { computed, reactive } from 'vue'
import { useLoad } from '@/flows/load'
import { useQuery } from '@/flows/query'
import type { ShipList } from '@/store/records/purchase'

export type ShipLine = ShipList['goods_items'][number]

const steps = {
  shipping: { ship_type: 1, openCount: (line: ShipLine) => line.send_count },
  logistics: { ship_type: 2, openCount: (line: ShipLine) => line.ship_count - line.ship_logistic_count },
}

/** The lines of the order that the query names, with the pieces chosen for a step: at first all that await it. */
export function useShipList(step: keyof typeof steps) {
  const { id } = useQuery({ id: Number })
  const { ship_type, openCount } = steps[step]
  const list = useLoad(async ask => (id ? ask('getPurchaseIndexGetShipList', { id, ship_type }) : undefined))
  const changedCounts = reactive(new Map<number, number>())

  const rows = computed(() =>
    (list.data?.goods_items ?? []).map(line => ({
      line,
      max: openCount(line),
      value: changedCounts.get(line.id) ?? openCount(line),
      onInput: (count: number) => void changedCounts.set(line.id, count),
    })),
  )
  const orderItems = computed(() =>
    rows.value.filter(row => row.value).map(({ line, value }) => ({ id: line.id, ship_count: value })),
  )
  return { list, rows, orderItems }
}

export const piecesOf = (items: readonly { ship_count: number }[]): number =>
  items.reduce((sum, item) => sum + item.ship_count, 0)
