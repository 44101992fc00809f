import { ref } from 'vue'
import { usePictures } from '@/flows/pictures'
import { useSubmit } from '@/flows/submit'
import { showToast } from '@/platform/feedback'
import { dispatch, type ActionPayload } from '@/store'
import { navigate } from '@/utils/navigation'
import { noteCatalogueChange } from './catalogue-changes'

export const openProductList = () => navigate({ url: '/sub-packages/product/pages/product/my-product' })

/** The pictures and the save of a field-by-field editor. `tellSaved` shows its toast; the list opens `wait` ms later. */
export function useEditorSave(folder: number, tellSaved: () => void, wait: number) {
  const submit = useSubmit()
  const photos = usePictures(folder)
  /** The form has made a new product: saved once more, it would make a second one. */
  const isAdded = ref(false)

  const save = (fields: ActionPayload<'addOrUpdateProduct'>[0]) =>
    submit.run(async () => {
      // The pictures of a product that isn't for sale are out of sight: one that failed could not be removed.
      if (fields.is_sales !== 1)
        photos.show(photos.list.filter(picture => !photos.grid.failed.includes(picture)))
      const reply = await dispatch(
        'addOrUpdateProduct',
        { ...fields, photo_paths: await photos.store() },
        submit.entry,
      )
      if (reply?.code !== 0) return false
      isAdded.value = fields.action === 'add'
      tellSaved()
      noteCatalogueChange()
      submit.leave(openProductList, wait)
      return true
    })

  /** Whether a product for sale has a picture; the user is told when it has none. */
  function hasPictures(is_sales: number): boolean {
    const isMissing = is_sales === 1 && !photos.list.length
    if (isMissing) showToast('请添加产品图片')
    return !isMissing
  }

  return { submit, photos, save, hasPictures, isAdded }
}
