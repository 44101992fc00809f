import { shallowReactive } from 'vue'
import { hideLoading, showLoading } from '@/platform/feedback'
import type { UploadResult } from '@/store/records/common'
import { getUrlRelativePath, isStored, uploadFileImg } from '@/utils/form'

/** The folder of the attachment store for whatever proves a payment or a shipment. */
export const VOUCHER_FOLDER = 6

/** Stores a picture as soon as it is chosen; the screen waits for it. When that fails, the user has been told. */
export async function storeAtOnce(path: string, folder: number): Promise<UploadResult> {
  showLoading('加载中', true)
  try {
    return await uploadFileImg(path, folder)
  } finally {
    hideLoading()
  }
}

/**
 * The pictures of a form, in a grid that shows which of them could not be stored:
 *
 *   const photos = usePictures(6)
 *   <uploader v-bind="photos.grid" />
 *   submit.run(async () => save({ ...form, photo_paths: await photos.store() }))
 */
export function usePictures(folder?: number | string, first: string[] = []) {
  const storedPaths = new Map<string, string>()
  const grid = shallowReactive({
    defaltImgArr: first,
    failed: [] as string[],
    onImageUrls: show,
    onDelImage: show,
    onRetry: () => void store(),
  })

  function show(pictures: string[]): void {
    grid.defaltImgArr = pictures
  }

  async function storedPath(picture: string): Promise<string> {
    if (isStored(picture)) return getUrlRelativePath(picture)
    const known = storedPaths.get(picture)
    if (known) return known
    showLoading('加载中', true)
    try {
      const { file_path } = await uploadFileImg(picture, folder)
      storedPaths.set(picture, file_path)
      return file_path
    } catch (error) {
      grid.failed = [picture]
      throw error
    }
  }

  /** The stored paths of all pictures. It fails at the first one that can't be stored; the user has been told. */
  async function store(): Promise<string[]> {
    grid.failed = []
    const paths: string[] = []
    try {
      for (const picture of grid.defaltImgArr) paths.push(await storedPath(picture))
    } finally {
      hideLoading()
    }
    return paths
  }

  return {
    grid,
    /** Local paths of new pictures and addresses of stored ones, as the grid shows them. */
    get list() {
      return grid.defaltImgArr
    },
    show,
    store,
  }
}
