import type { RegionRecord, UploadResult } from '../../src/store/records/common'
import type { Api } from '../frame/api'
import { matches } from '../frame/pages'
import * as read from '../frame/read'
import { industries } from '../model/industries'
import { partsOf, regions } from '../model/regions'

const regionFields = {
  id: read.id().optional(),
  // A sum of the levels 1, 2 and 4.
  level: read.whole(1, 7).or(7),
  ids: read.ids(),
}
const treeFields = { level: read.whole(1, 7).or(4), name: read.text(50) }

export default (api: Api): void => {
  api.open.get('/framework/region/index/getList', regionFields, ({ id, level, ids }): RegionRecord[] =>
    regions.filter(
      region =>
        (region.level & level) > 0 &&
        (!id || region.parent_id === id) &&
        (!ids.length || ids.includes(region.id)),
    ),
  )

  // The same regions as a tree, down to a level; only the branches in which a name was found.
  api.open.get('/framework/region/index/getRegionList', treeFields, ({ level, name }) => {
    const below = (id: number, taken: boolean): unknown[] =>
      partsOf(id).flatMap(region => {
        const found = taken || matches(name, region.name)
        const children = below(region.id, found)
        return region.level <= level && (found || children.length) ? [{ ...region, children }] : []
      })
    return below(0, !name)
  })

  // This server hands out the app that goes with it, so there is never a newer one.
  api.open.get('/framework/appUpdate/index/detail', {}, () => null)

  api.open.get('/account/company/index/industryList', {}, () => industries)

  api.post('/framework/attachment/index/upload', 'any member', { file: read.file() }, ({ file }, call) => {
    const file_path = call.store(file)
    return { file_path, file_url: call.link(file_path), name: file.name } satisfies UploadResult
  })
}
