/*
 * Declares the calls for the partners that clues come from and for the tags that sort them. No
 * reply is stored here, so after a save, a deletion or a change of tags the pages have to read
 * their lists again.
 */
import { entry, get, post } from '../call'
import type { Named, PageData } from '../records/common'
import type { PartnerPayload, PartnerRecord, PartnerTag, SourceKind } from '../records/sources'

/**
 * Partners and tags each have two lists: the plain one takes no fields and answers with a bare
 * array, the paged one answers with page data. Also mind the filter `clue_partner_tag_ids` of the
 * paged list, whereas saving takes a single `clue_partner_tag_id`.
 */
const actions = {
  partnerUpdateStatus: post('/manage/clue/partner/updateStatus').send('id', 'isTop'),
  partnerGetList: get<(Named & { tag_name: string })[]>('/manage/clue/partner/getList').send(),
  partnerGetPageList: get<PageData<PartnerRecord>>('/manage/clue/partner/getPageList').send(
    'page',
    'size',
    'clue_partner_tag_ids',
    'time_type',
    'time_range',
    'user_id',
    'sort_type',
    'search_val',
  ),
  partnerDetail: get<PartnerRecord>('/manage/clue/partner/detail').send('id'),
  partnerGetRecordList: get<{ created_at: string; user_name: string; content: string }[]>(
    '/manage/clue/partner/getRecordList',
  ).send('id'),
  partnerDeleteTag: post('/manage/clue/partner/deleteTag').send('id'),
  partnerGetTagList: get<PartnerTag[]>('/manage/clue/partner/getTagList').send(),
  partnerGetTagPageList: get<PageData<PartnerTag & SourceKind>>('/manage/clue/partner/getTagPageList').send(
    'page',
    'size',
  ),
  partnerAddOrUpdateTag: entry('/manage/clue/partner/addOrUpdateTag', '标签列表').send('id', 'name'),
  partnerTagDetail: get<{
    name: string
    count: number
    /**
     * May be missing, so readers need a fallback. The rows carry no partner id, hence they can't
     * lead on to partnerDetail.
     */
    list?: Pick<PartnerRecord, 'name' | 'user_name' | 'clue_count' | 'customer_count'>[]
  }>('/manage/clue/partner/tagDetail').send('id'),
  partnerDelete: post('/manage/clue/partner/delete').send('id'),
  partnerAddOrUpdate: entry<PartnerRecord, PartnerPayload>(
    '/manage/clue/partner/addOrUpdate',
    '合作伙伴列表',
  ).send(
    'id',
    'clue_partner_tag_id',
    'name',
    'position',
    'user_name',
    'wechat',
    'phone',
    'user_id',
    'remark',
  ),
}

export default { state: {}, mutations: {}, actions }
