/*
 * Declares the requests for referrers and the tags they are grouped by. State and mutations are
 * empty, so callers keep the replies themselves.
 */
import { entry, get, post } from '../call'
import type { Named, PageData } from '../records/common'
import type { ReferrerPayload, ReferrerRecord, SourceKind } from '../records/sources'

/**
 * getTagPageList delivers tags page by page, getReferrerTag takes no page and returns names, and
 * getReferrerTagDetail adds the referrers of one tag.
 */
const actions = {
  referrerGetList: get<{ total: number; list?: ReferrerRecord[] }>('/manage/clue/referrer/getList').send(
    'type',
  ),
  getTagPageList: get<PageData<SourceKind>>('/manage/clue/referrer/getTagPageList').send('page', 'size'),
  getReferrerTagDetail: get<{ name: string; count: number; list?: ReferrerRecord[] }>(
    '/manage/clue/referrer/tagDetail',
  ).send('id'),
  getReferrerTag: get<Named[]>('/manage/clue/referrer/getTagList').send(),
  addOrUpdate: entry<unknown, ReferrerPayload>('/manage/clue/referrer/addOrUpdate', '推荐官列表').send(
    'name',
    'phone',
    'clueReferrerTagId',
  ),
  addOrUpdateTag: entry('/manage/clue/referrer/addOrUpdateTag', '标签列表').send('id', 'name'),
  deleteTag: post('/manage/clue/referrer/deleteTag').send('id'),
}

export default { state: {}, mutations: {}, actions }
