import { shallowReactive } from 'vue'
import { ownData } from '@/flows/own-data'
import { usePictures } from '@/flows/pictures'
import { showToast } from '@/platform/feedback'
import { onReady } from '@/platform/pages'
import { restoreFiles, saveFiles } from '@/platform/saved-files'
import type { VisitClocking, VisitedPerson } from '@/store/records/attendance'
import type { Entry } from '@/utils/entry'
import { isSame } from '@/utils/merge'

/** A visit that was sent and hasn't been answered: for the rest of the day, another try is the same visit. */
interface VisitTry {
  day: string
  entry: Entry
  /** What was sent; nothing once the notes have been changed. */
  record?: VisitClocking
}

export interface VisitNotes {
  remark: string
  imagePaths: string[]
  selectedObj?: VisitedPerson
  tried?: VisitTry
}

export type VisitDraft = ReturnType<typeof useVisitDraft>

const KEY = 'remarkInfo'
const stored = ownData<VisitNotes>(KEY, { isPlain: true })
const blank = (): VisitNotes => ({ remark: '', imagePaths: [] })

/** It is the same for all pages: the visit may be answered when its page has been left and opened again. */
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
    const notes = { remark, imagePaths: [...photos.list], selectedObj }
    settle({ ...notes, tried: triedFor(notes) })
    stored.write(draft.saved)
    saveFiles(KEY, draft.saved.imagePaths).catch(() => {
      if (photos.list.length) showToast('图片未能暂存，离开本页后需重新添加')
    })
  },
  cancel: () => settle(draft.saved),

  /** Keeps a try with the notes until it is answered. */
  keepTry(tried?: VisitTry): void {
    draft.saved = { ...draft.saved, tried }
    // The copies of the photos belong to the addresses that are stored.
    stored.write({ ...draft.saved, ...stored.read(), tried })
  },
  /** The try with this key was taken. Its notes go, unless others have taken their place. */
  clear(key: string): void {
    if (stored.read()?.tried?.entry.key !== key) return
    settle(blank())
    stored.remove()
    // Copies that stay behind belong to no draft, and the next one replaces them.
    saveFiles(KEY, []).catch(() => {})
  },
})

/** With other words it is still the same visit, but not for somebody else. */
function triedFor(notes: VisitNotes): VisitTry | undefined {
  const { tried, ...before } = draft.saved
  if (!tried || isSame(notes, before)) return tried
  const isSamePerson = isSame(notes.selectedObj, before.selectedObj)
  return isSamePerson ? { ...tried, record: undefined } : undefined
}

function settle(notes: VisitNotes): void {
  draft.saved = notes
  draft.remark = notes.remark
  draft.selectedObj = notes.selectedObj
  draft.photos.show([...notes.imagePaths])
  draft.isOpen = false
}

/** The notes for the next visit. Once confirmed in their dialog they are kept on the phone until it is clocked. */
export function useVisitDraft() {
  settle(blank())
  onReady(async () => {
    const kept = stored.read()
    if (!kept) return
    const imagePaths = await restoreFiles(KEY, kept.imagePaths).catch(() => [])
    // Meanwhile the visit may have been answered.
    if (!stored.read()) return
    if (imagePaths.length < kept.imagePaths.length) showToast('暂存的图片已丢失，请重新添加')
    if (!draft.isOpen && !draft.saved.remark) settle({ ...kept, imagePaths })
  })
  return draft
}
