import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import { uploadFile } from '@/platform/files'
import type { UploadResult } from '@/store/records/common'
import { authorization, BusinessError, fullAddress, judge, NetworkFailure } from './request'

export { isNull } from './text'

const UPLOAD = '/framework/attachment/index/upload'

/** Whether a file came from the server, and is not one that the user has just chosen or drawn on the phone. */
export const isStored = (path: string): boolean => !/^(blob|data):/.test(path)

/** The stored path of a file, of which its address is made. */
export const getUrlRelativePath = (address: string): string =>
  address.replace(/^((https?:)?\/\/[^/]+)?\//, '')

/** Puts a file into the attachment store, under a folder code. When that fails, the user has been told. */
export async function uploadFileImg(
  path: string,
  folder: number | string = 1,
  moreFields: Record<string, string> = {},
): Promise<UploadResult> {
  try {
    const reply = await uploadFile({
      url: fullAddress(UPLOAD),
      path,
      name: 'file',
      fields: { ...moreFields, resource_hash: String(Date.now()), module_directory: String(folder) },
      header: { Authorization: authorization(UPLOAD) },
    })
    const result = judge(JSON.parse(reply)).data as UploadResult | null
    if (result?.file_path) return result
    throw new Error('the store answered without a path')
  } catch (error) {
    if (!(error instanceof BusinessError && error.message)) showToast('上传失败，请稍后再试')
    throw new NetworkFailure()
  }
}

/** Stores the pictures of a list one after the other; answers with the stored paths, in the list's order. */
export async function uploadPhotos(
  paths: readonly string[] | null | undefined,
  folder?: number | string,
): Promise<string[] | undefined> {
  if (!paths) return undefined
  const stored: string[] = []
  for (const path of paths) {
    showLoading('加载中', true)
    stored.push(isStored(path) ? getUrlRelativePath(path) : (await uploadFileImg(path, folder)).file_path)
  }
  if (paths.length) setTimeout(hideLoading, 200)
  return stored
}
