import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useLoad } from '@/flows/load'
import { onHide, onUnload } from '@/platform/pages'
import { dispatch } from '@/store'
import { retryWhenFree } from '@/utils/retry-when-free'
import { cartGroups, cartSums, idsOf, linesOfGroup, type CartLine } from './cart'
import { createQuantityQueue } from './quantity-queue'

/** The cart with the user's marks. Only lines are marked: the box of a brand and 全选 follow from them. */
export function useCart() {
  const quantities = createQuantityQueue({
    send: lines => retryWhenFree(() => dispatch('updatePurchaseCart', lines)),
    onRefused: () => void list.load(),
  })
  const list = useLoad(ask => quantities.readAfterSending(() => ask('getPurchaseVehicle')))
  const groups = computed(() => cartGroups(list.data ?? [], quantities.countOf))
  const lines = computed(() => groups.value.flatMap(linesOfGroup))

  const isManaging = ref(false)
  const markedIds = shallowRef(new Set<number>())
  const isMarked = (line: CartLine) => markedIds.value.has(line.cart_id)
  const resetMarks = () => void (markedIds.value = new Set(isManaging.value ? [] : idsOf(lines.value)))

  function toggle(toggled: CartLine[]): void {
    const ids = new Set(markedIds.value)
    const wereMarked = toggled.every(isMarked)
    for (const { cart_id } of toggled) ids[wereMarked ? 'delete' : 'add'](cart_id)
    markedIds.value = ids
  }

  watch([() => list.data, isManaging], ([cart]) => {
    if (!cart?.length) isManaging.value = false
    resetMarks()
  })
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
