import { routeMap } from '@/utils/features'
import type { FeatureTile } from './feature-tile'

const tile = (name: string, icon: string, url = routeMap[icon] ?? ''): FeatureTile => ({
  key: name,
  name,
  icon: `/tiles/${icon}.svg`,
  url,
})

/** The test pages that a test build offers; building sweeps are there for stores and dealers only. */
export const testTiles = (companyType: number): FeatureTile[] => [
  tile('全部', 'common'),
  tile('底部栏', 'common', '/pages/index/bottom-bar'),
  tile('排序父页面', 'clue', '/sub-packages/clues/pages/clues/parent-page'),
  tile('库存', 'product', '/sub-packages/stock/pages/stock/more'),
  tile('上下游', 'dealer'),
  ...(companyType === 2 ? [tile('扫楼', 'cleanbuild')] : []),
  tile('客户', 'customer'),
]
