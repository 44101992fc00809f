import type { RegionRecord, UploadResult } from '../../src/store/records/common'
import { refuse, type Api, type UploadedFile } from '../frame/api'
import { matches } from '../frame/pages'
import { ids, num } from '../frame/params'
import { industries } from '../model/industries'
import { partsOf, regions } from '../model/regions'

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

  // The same regions as a tree, down to a level; only the branches in which a name was found.
  api.open.get('/framework/region/index/getRegionList', ({ level, name }) => {
    const lowest = num(level) || 4
    const below = (id: number, taken: boolean): unknown[] =>
      partsOf(id).flatMap(region => {
        const found = taken || matches(name, region.name)
        const children = below(region.id, found)
        return region.level <= lowest && (found || children.length) ? [{ ...region, children }] : []
      })
    return below(0, !name)
  })

  // This server hands out the app that goes with it, so there is never a newer one.
  api.open.get('/framework/appUpdate/index/detail', () => null)

  api.open.get('/account/company/index/industryList', () => industries)

  api.post('/framework/attachment/index/upload', ({ file }, { link, store }): UploadResult => {
    if (!isFile(file)) throw refuse('请选择要上传的文件')
    const file_path = store(file)
    return { file_path, file_url: link(file_path), name: file.name }
  })
}
