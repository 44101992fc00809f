import type { RegionRecord, UploadResult } from '../../src/store/records/common'
import { refuse, type Api, type UploadedFile } from '../frame/api'
import { ids, num } from '../frame/params'
import { industries } from '../model/industries'
import { regions } from '../model/regions'

const isFile = (value: unknown): value is UploadedFile =>
  typeof value === 'object' && value !== null && 'bytes' in value && value.bytes instanceof Uint8Array

export default (api: Api): void => {
  // `level` is a sum of the levels 1, 2 and 4.
  api.open.get('/framework/region/index/getList', ({ id, level, ids: chosen }): RegionRecord[] => {
    const levels = num(level) || 7
    const wanted = ids(chosen)
    return regions.filter(
      region =>
        (region.level & levels) > 0 &&
        (!id || region.parent_id === num(id)) &&
        (!wanted.length || wanted.includes(region.id)),
    )
  })

  api.open.get('/account/company/index/industryList', () => industries)

  api.post('/framework/attachment/index/upload', ({ file }, { link, store }): UploadResult => {
    if (!isFile(file)) throw refuse('请选择要上传的文件')
    const file_path = store(file)
    return { file_path, file_url: link(file_path), name: file.name }
  })
}
