import { nextTick, ref } from 'vue'
import { showToast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

/** A mouse is held for about this long. */
const TAP = 200

/** Answers with what is wrong, and with anything false-like when all is well. */
type Rule = () => string | false | 0 | null | undefined

interface Telling {
  /** A text in place of the first message, or false for no toast. */
  toast?: string | false
  duration?: number
}

/**
 * The rules of a form, in the order in which they are told. A field shows its message once the user has been in it or
 * has tried to save, and loses it as soon as it is right.
 *
 *   const checks = useChecks({ name: () => !form.name && '请填写姓名' })
 *   <form-row v-bind="checks.row('name')" … />
 *   if (!checks.pass()) return
 */
export function useChecks<Field extends string>(rules: Record<Field, Rule>, telling: Telling = {}) {
  const page = usePage()
  const fields = Object.keys(rules) as Field[]
  const touched = ref(new Set<string>())
  const touch = (field: Field) => void touched.value.add(field)
  /** A message moves the rows below it, so it waits until the tap that has left the field has reached its row. */
  function leave(field: Field): void {
    const { value } = touched
    setTimeout(() => value.add(field), TAP)
  }
  const message = (field: Field) => (touched.value.has(field) && rules[field]()) || undefined

  async function showFirstMessage(): Promise<void> {
    await nextTick()
    page?.scroller?.querySelector('[role="alert"]')?.scrollIntoView({ block: 'center' })
  }

  return {
    message,
    touch,
    leave,
    /** What a `form-row` needs to show the field's message. */
    row: (field: Field) => ({
      error: message(field),
      // An amount is told once more when it is left: then it has its decimals.
      onInput: () => leave(field),
      onBlur: () => leave(field),
    }),
    /** Checks all fields, or some, and tells the user what is wrong. */
    pass(only: Field[] = fields): boolean {
      only.forEach(touch)
      const first = only.map(message).find(Boolean)
      if (!first) return true
      // Who has left already would take the form for saved.
      if (page && !page.onTop.value) showToast(`没有保存：${first}`, telling.duration)
      else if (telling.toast !== false) showToast(telling.toast ?? first, telling.duration)
      void showFirstMessage()
      return false
    },
    /** Takes all messages away, for a form that begins anew. */
    reset: () => void (touched.value = new Set()),
  }
}
