/*
 * Seeds the referrers of seven owners in two companies. The tags of both companies are made first,
 * because a referrer is stored with the id of one. A single counter runs on through all owners and
 * sets phone, tag and creation day, so no two referrers share a phone.
 */
import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { referrers, referrerTags } from '../model/referrers'
import { brand, store } from './organisation'

export const after = ['organisation']

const namesByOwner: [company_id: number, owner_id: number, names: string][] = [
  [
    brand,
    7,
    '8栋楼长 白雪 安然 包文静 陈国华 董阿姨 方圆 郭师傅 黄丽萍 Kevin 刘建平 马晓燕 欧阳慧敏 孙大姐 王海 徐老师 曾小琴 张明',
  ],
  [brand, 5, '3期群主 鲍云 艾米 蔡阿姨 胡斌 李秀兰 唐静 周师傅'],
  [brand, 15, '101室业主 毕胜 安琪 罗敏'],
  [brand, 16, '丁香 韩梅'],
  [brand, 18, '贾正 秦岚 袁野'],
  [store, 30, '傅阿姨 章立'],
  [store, 32, '来晓峰 宣萍'],
]

export default ({ db, now }: Seeding): void => {
  const tags = (company_id: number, ...names: string[]) =>
    names.map(name => referrerTags(db).insert({ company_id, name }).id)
  // The 0 is a fourth choice beside the three brand tags: at n = 3, 3 % 4 picks it and the
  // referrer gets tag_id 0.
  const tagIds: Record<number, number[]> = {
    [brand]: [...tags(brand, '老业主', '业主群群主', '安装师傅'), 0],
    [store]: tags(store, '老业主'),
  }
  let n = 0
  for (const [company_id, owner_id, names] of namesByOwner)
    for (const name of names.split(' ')) {
      const choices = tagIds[company_id]!
      referrers(db).insert({
        company_id,
        owner_id,
        name,
        phone: `135${64_100_021 + n * 6007}`,
        tag_id: choices[n % choices.length]!,
        created_at: stamp(daysFrom(now, -210 + n, '11:05')),
      })
      n++
    }
}
