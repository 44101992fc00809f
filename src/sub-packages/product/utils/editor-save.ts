import { watch } from 'vue'
import { usePictures } from '@/flows/pictures'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { navigate } from '@/utils/navigation'
import { saveProduct, type OpenProduct } from './open-product'

export const openProductList = () => navigate({ url: '/sub-packages/product/pages/product/my-product' })

/** The pictures and the save of an older editor. `tellSaved` shows its toast; the list opens `wait` ms later. */
export function useEditorSave(open: OpenProduct, folder: number, tellSaved: () => void, wait: number) {
  const submit = useSubmit()
  const photos = usePictures(folder)
  const { record } = open
  watch(
    () => record.saved,
    saved => photos.show([...(saved?.photo_urls ?? [])]),
    { immediate: true },
  )

  const save = () =>
    submit.run(async () => {
      // The pictures of a product that isn't for sale are out of sight: one that failed could not be removed.
      if (record.form.is_sales !== 1)
        photos.show(photos.list.filter(picture => !photos.grid.failed.includes(picture)))
      record.form.photo_paths = await photos.store()
      if (!(await saveProduct(open))) return false
      tellSaved()
      submit.leave(openProductList, wait)
      return true
    })

  /** Whether a product for sale has a picture; the user is told when it has none. */
  function hasPictures(): boolean {
    const isMissing = record.form.is_sales === 1 && !photos.list.length
    if (isMissing) showToast('请添加产品图片')
    return !isMissing
  }

  return { submit, photos, save, hasPictures }
}
