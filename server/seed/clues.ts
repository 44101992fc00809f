import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { blankClue, clues, type Clue } from '../model/clues'
import { brand, store } from './organisation'

const surnames = [
  ...'林高唐许何郭马罗梁宋郑谢韩冯于董萧程曹袁邓傅沈曾彭吕苏卢蒋蔡贾丁魏薛叶阎余潘杜戴夏钟汪田任姜',
]
const long = [
  '欧阳先生和太太',
  '上海绿筑装饰设计工程有限公司-陈经理',
  '司徒女士',
  '杭州湖畔民宿改造项目部',
  '诸葛先生',
]
const districts = [
  [310000, 310100, 310112],
  [310000, 310100, 310115],
  [310000, 310100, 310104],
  [330000, 330100, 330106],
  [320000, 320500, 320508],
] as const
const follows = [
  '已加微信，发了橡木和胡桃木的实铺案例',
  '电话沟通，客户预算每平方米300元左右，想要E0级环保板材',
  '客户周末带家人到店看样，对人字拼很感兴趣，但担心地暖变形，已发送检测报告和三年内地暖工地的回访视频',
  '未接通，已发短信，明天上午再联系',
  '上门量房完成，客厅和三个房间共96平方米，等设计师出图',
  '',
]

export default ({ db, now }: Seeding): void => {
  let number = 0
  /** Leads of one person; `follower` 0 puts them into the public pool. */
  const give = (company_id: number, follower_id: number, count: number, more: Partial<Clue> = {}) => {
    for (let place = 0; place < count; place++) {
      const n = number++
      const [province_id, city_id, area_id] = districts[n % districts.length]!
      const title = n % 3 ? '先生' : '女士'
      const age = Math.floor((place * place) / 6) + (n % 3)
      clues(db).insert({
        ...blankClue(company_id, 7, ''),
        name: n % 17 === 2 ? long[((n / 17) % long.length) | 0]! : surnames[n % surnames.length]! + title,
        phone: n % 11 === 5 ? '' : `139${String(10_260_017 + n * 7919).slice(-8)}`,
        wechat: n % 3 === 1 ? '' : `home_${8200 + n * 13}`,
        type: n % 4 === 3 ? 1 : 2,
        status: follower_id ? 2 : 1,
        province_id,
        city_id,
        area_id,
        follower_id,
        helper_ids: n % 6 === 4 && follower_id !== 5 ? [5] : [],
        creator_id: follower_id || 7,
        top_user_ids: place === 3 ? [follower_id] : [],
        last_follow_msg: follows[n % follows.length]!,
        repeat_add_num: n % 13 === 6 ? 2 : 0,
        recycle_time: follower_id ? stamp(daysFrom(now, (n % 9) + (n % 5 ? 1 : 0), '23:30')) : '',
        created_at: stamp(daysFrom(now, -age - 2, `${9 + (n % 9)}:${10 + (n % 50)}`)),
        updated_at: stamp(daysFrom(now, -age - 1, `${9 + (n % 8)}:${10 + ((n * 7) % 50)}`)),
        ...more,
      })
    }
  }
  give(brand, 5, 28)
  give(brand, 7, 24)
  give(brand, 21, 26)
  give(brand, 22, 7)
  give(brand, 18, 12)
  give(brand, 15, 9)
  give(brand, 16, 11)
  for (let user = 101; user <= 120; user++) give(brand, user, 3)
  give(brand, 0, 25)
  give(brand, 5, 6, { status: 3, recycle_time: '' })
  give(brand, 7, 4, { status: 4, recycle_time: '' })
  give(store, 30, 12)
  give(store, 32, 23)
}
