/*
 * Manages referrers, the people who bring a company leads, and the types they are sorted into.
 * Each referrer belongs to the user who added him, and that owner decides who sees him: the lists
 * filter by a set of owners, either the user alone or a team. Both the plain list and a type's
 * details are turned into records by the same function, which adds what each referrer has yielded.
 * The types themselves are handled by simpleRecords.
 */
import type { Named } from '../../src/store/records/common'
import type { ReferrerRecord, SourceKind } from '../../src/store/records/sources'
import { SourceSubType } from '../../src/utils/clue-codes'
import { Task } from '../../src/utils/task-codes'
import { own, refuse, type Api, type Call } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { stamp } from '../frame/time'
import { compareNames, initialOf } from '../model/initials'
import { someNames } from '../model/lists'
import { teamOf } from '../model/organisation'
import { referrers, referrerTags, type Referrer } from '../model/referrers'
import { reward } from '../model/rewards'
import { yieldsOf } from '../model/sources'

const use = 'referral_officer_use'
const setting = 'referral_officer_setting'

const Whose = { own: 1, teams: 2 } as const

const saveFields = {
  name: read.text(6).called('姓名').required('请输入姓名'),
  phone: read.text(11).called('手机号').required('请输入手机号'),
  clue_referrer_tag_id: read.id().or(0),
}

function recordsOf(found: Referrer[], { db, company }: Call): ReferrerRecord[] {
  // Made once for the whole list and then asked for each referrer.
  const yieldOf = yieldsOf(db, company.id, SourceSubType.referrer)
  return found
    .toSorted((a, b) => compareNames(a.name, b.name))
    .map(({ id, name, phone, tag_id }) => ({
      id,
      name,
      phone,
      initials: initialOf(name),
      tag_name: referrerTags(db).get(tag_id)?.name ?? '',
      ...yieldOf(id),
    }))
}

/**
 * Also serves as a check: it throws when the type is missing or isn't the company's.
 */
const findTag = ({ db, company }: Call, id: number) =>
  own(referrerTags(db), id, company, '推荐官类型不存在或已删除')

/** Who keeps the settings sees all referrers of a type, everybody else those of his team. */
function visibleWith({ db, company, member, may }: Call, tag_id: number): Referrer[] {
  // The third argument widens the team for those with the settings right. The plain list passes
  // false there, so it keeps to the team even for them.
  const team = teamOf(db, member, may(setting))
  return referrers(db).list({ company_id: company.id, tag_id }, ({ owner_id }) => team.has(owner_id))
}

export default (api: Api): void => {
  // The forms of leads and customers offer the user's referrers as sources.
  api.get(
    '/manage/clue/referrer/getList',
    [use, 'clue_use', 'customer_use'],
    { type: read.oneOf(Object.values(Whose)).or(Whose.own) },
    ({ type }, call) => {
      const { db, company, user, member } = call
      // A user's own list needs no team: the set holds just his id.
      const owners = type === Whose.teams ? teamOf(db, member, false) : new Set([user.id])
      const found = referrers(db).list({ company_id: company.id }, ({ owner_id }) => owners.has(owner_id))
      return { total: found.length, list: recordsOf(found, call) }
    },
  )

  api.post(
    '/manage/clue/referrer/addOrUpdate',
    use,
    saveFields,
    ({ name, phone, clue_referrer_tag_id: tag_id }, call): Named => {
      const { db, company, user, now } = call
      // A 1 and 6 to 10 further digits, so 7 to 11 digits in all: 1380000 passes, 138000 with its
      // six digits doesn't.
      if (!/^1\d{6,10}$/.test(phone)) throw refuse('手机号不正确')
      // A phone number is taken once per company, whoever the owner is. The refusal can therefore
      // concern a referrer whom this user doesn't see in his list.
      if (referrers(db).find({ company_id: company.id, phone })) throw refuse('该手机号已是推荐官')
      // 0 stands for no type and is not looked up.
      if (tag_id) findTag(call, tag_id)
      const { id } = referrers(db).insert({
        company_id: company.id,
        owner_id: user.id,
        name,
        phone,
        tag_id,
        created_at: stamp(now),
      })
      reward(call, Task.newReferrer, company.id, name)
      return { id, name }
    },
  )

  api.get('/manage/clue/referrer/getTagList', use, {}, (_, { db, company }): Named[] =>
    referrerTags(db).list({ company_id: company.id }),
  )

  api.get('/manage/clue/referrer/tagDetail', use, { id: read.id() }, ({ id }, call) => {
    // Looked up first, so a type of another company is refused before any referrers are listed.
    const { name } = findTag(call, id)
    const list = recordsOf(visibleWith(call, id), call)
    return { name, count: list.length, list }
  })

  simpleRecords(api, {
    rows: referrerTags,
    title: '推荐官类型',
    needs: { view: use, change: setting },
    calls: {
      list: '/manage/clue/referrer/getTagPageList',
      save: '/manage/clue/referrer/addOrUpdateTag',
      remove: '/manage/clue/referrer/deleteTag',
    },
    maxNameLength: 10,
    blank: () => ({}),
    show({ id, name }, call): SourceKind {
      // The count and the names cover those whom the asking user may see, so two users can get
      // different numbers for the same type.
      const carriers = visibleWith(call, id)
      return { id, name, count: carriers.length, content: someNames(carriers) }
    },
    beforeRemove({ id: tag_id, company_id }, { db }) {
      // The referrers outlive their type: they go back to 0, which the records show as an empty
      // type name.
      for (const { id } of referrers(db).list({ company_id, tag_id })) referrers(db).update(id, { tag_id: 0 })
    },
  })
}
