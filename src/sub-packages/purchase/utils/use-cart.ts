import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useLoad } from '@/flows/load'
import { onEnter, onHide, onUnload } from '@/platform/pages'
import { dispatch } from '@/store'
import { cartGroups, cartSums, linesOfGroup, type CartLine } from './cart'
import { createQuantityQueue } from './quantity-queue'

/** The cart with the user's marks. Only lines are marked: the box of a brand and 全选 follow from them. */
export function useCart() {
  const quantities = createQuantityQueue({
    send: lines => dispatch('updatePurchaseCart', lines),
    onRefused: () => void list.load(),
  })
  const list = useLoad(ask => quantities.readAfterSending(() => ask('getPurchaseVehicle')))
  const groups = computed(() => cartGroups(list.data ?? [], quantities.countOf))
  const lines = computed(() => groups.value.flatMap(linesOfGroup))

  const isManaging = ref(false)
  /** The lines whose marks the user has changed: to buy all are marked at first, to manage none. */
  const changedIds = shallowRef(new Set<number>())
  const isMarked = (line: CartLine) => changedIds.value.has(line.cart_id) === isManaging.value
  const resetMarks = () => void (changedIds.value = new Set())

  function toggle(toggled: CartLine[]): void {
    const wereMarked = toggled.every(isMarked)
    const ids = new Set(changedIds.value)
    for (const { cart_id } of toggled) ids[wereMarked === isManaging.value ? 'delete' : 'add'](cart_id)
    changedIds.value = ids
  }

  watch(isManaging, resetMarks)
  watch(
    () => list.data,
    cart => cart?.length || (isManaging.value = false),
  )
  onEnter(resetMarks)
  // The next page may count or show the cart.
  onHide(() => void quantities.flush())
  onUnload(() => void quantities.flush())

  return {
    list,
    quantities,
    cart: reactive({
      groups,
      lines,
      isManaging,
      sums: computed(() => cartSums(lines.value.filter(isMarked))),
      isMarked,
      toggle,
      resetMarks,
    }),
  }
}
