import { shallowReactive } from 'vue'
import { ownData } from '@/flows/own-data'
import { usePictures } from '@/flows/pictures'
import { showToast } from '@/platform/feedback'
import { onReady } from '@/platform/pages'
import { restoreFiles, saveFiles } from '@/platform/saved-files'
import type { VisitedPerson } from '@/store/records/attendance'

export interface VisitNotes {
  remark: string
  imagePaths: string[]
  selectedObj?: VisitedPerson
}

export type VisitDraft = ReturnType<typeof useVisitDraft>

const KEY = 'remarkInfo'
const blank = (): VisitNotes => ({ remark: '', imagePaths: [] })

/** The notes for the next visit. Once confirmed in their dialog they are kept on the phone until it is clocked. */
export function useVisitDraft() {
  const stored = ownData<VisitNotes>(KEY, { isPlain: true })

  const draft = shallowReactive({
    saved: blank(),
    // What the dialog shows and changes.
    remark: '',
    selectedObj: undefined as VisitedPerson | undefined,
    photos: usePictures(1),
    isOpen: false,

    confirm(): void {
      const { selectedObj, photos } = draft
      const remark = draft.remark.trim()
      if (!remark) return showToast('备注不能为空')
      settle({ remark, selectedObj, imagePaths: [...photos.list] })
      stored.write(draft.saved)
      saveFiles(KEY, draft.saved.imagePaths).catch(() => {
        if (photos.list.length) showToast('图片未能暂存，离开本页后需重新添加')
      })
    },
    cancel: () => settle(draft.saved),
    clear(): void {
      settle(blank())
      stored.remove()
      // Copies that stay behind belong to no draft, and the next one replaces them.
      saveFiles(KEY, []).catch(() => {})
    },
  })

  function settle(notes: VisitNotes): void {
    draft.saved = notes
    draft.remark = notes.remark
    draft.selectedObj = notes.selectedObj
    draft.photos.show([...notes.imagePaths])
    draft.isOpen = false
  }

  onReady(async () => {
    const kept = stored.read()
    if (!kept) return
    const imagePaths = await restoreFiles(KEY, kept.imagePaths).catch(() => [])
    if (imagePaths.length < kept.imagePaths.length) showToast('暂存的图片已丢失，请重新添加')
    if (!draft.isOpen && !draft.saved.remark) settle({ ...kept, imagePaths })
  })

  return draft
}
