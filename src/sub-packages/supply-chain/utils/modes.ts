import { ref } from 'vue'

/** What a `form-row` needs to be typed into while its form is edited, and to be plain text otherwise. */
export const typedRow = (isEditable: boolean, placeholder = '请输入') => ({
  input: isEditable,
  placeholder: isEditable ? placeholder : '--',
})

/** The same for a row that opens a picker. */
export const pickedRow = (isEditable: boolean) => ({
  arrow: isEditable,
  placeholder: isEditable ? '请选择' : '--',
})

/** 编辑 and 保存 are the same button, so the second half of a double tap must not save. */
const SETTLING = 500

/** The one button of a record that is shown first and edited on demand. */
export function useEditButton(save: () => unknown, startsEditable = false) {
  const isEditable = ref(startsEditable)
  let savesFrom = 0
  function press(): void {
    if (!isEditable.value) {
      isEditable.value = true
      savesFrom = performance.now() + SETTLING
    } else if (performance.now() >= savesFrom) save()
  }
  return { isEditable, press }
}
