import { entry, get, post } from '../call'
import type { Named, PageData } from '../records/common'
import type { ReferrerRecord, SourceKind } from '../records/sources'

const actions = {
  referrerGetList: get<{ total: number; list: ReferrerRecord[] }>('/manage/clue/referrer/getList').send(
    'type',
  ),
  getTagPageList: get<PageData<SourceKind>>('/manage/clue/referrer/getTagPageList').send('page', 'size'),
  getReferrerTagDetail: get<{ name: string; count: number; list: ReferrerRecord[] }>(
    '/manage/clue/referrer/tagDetail',
  ).send('id'),
  getReferrerTag: get<Named[]>('/manage/clue/referrer/getTagList').send(),
  // The sheet in which referrers are added keeps what was typed, also for the next one.
  addOrUpdate: entry('/manage/clue/referrer/addOrUpdate', {
    entry: { subject: ({ phone }) => phone },
  }).send('name', 'phone', 'clueReferrerTagId'),
  addOrUpdateTag: entry('/manage/clue/referrer/addOrUpdateTag').send('id', 'name'),
  deleteTag: post('/manage/clue/referrer/deleteTag').send('id'),
}

export default { state: {}, mutations: {}, actions }
