import { reactive } from 'vue'
import { get } from '../call'
import type { RegionRecord } from '../records/common'

const state = reactive({
  theme: 'dark',
  /** Whether this build talks to the production API: then only released features show. */
  official: false,
})

const mutations = {
  setOfficial(official: boolean) {
    state.official = official
  },
}

const actions = {
  getRegionListQueue: get<RegionRecord[]>('/framework/region/index/getList').send('id', 'level', 'ids'),
  getRegionListTree: get('/framework/region/index/getRegionList', { defaults: { terminalType: 'web' } }).send(
    'name',
    'level',
    'terminalType',
  ),
}

export default { state, mutations, actions }
