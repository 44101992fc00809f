import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { customers } from '../model/customers'
import { brand, store } from './organisation'

const surnames = [...'陈周吴徐孙胡朱黄赵杨秦尤施张孔曹严华金陶戚邹喻柏水窦章云苏潘葛奚范']
const estates = ['绿地香颂', '万科城市花园', '保利天悦花园三期', '中海御景熙岸', '古北壹号', '仁恒河滨城']

export default ({ db, now }: Seeding): void => {
  let number = 0
  const give = (company_id: number, follow_id: number, count: number) => {
    for (let place = 0; place < count; place++) {
      const n = number++
      const age = place * 3 + (n % 4)
      customers(db).insert({
        company_id,
        name:
          n % 19 === 4
            ? '上海示范建筑装饰工程有限公司（徐汇项目部）'
            : `${surnames[n % surnames.length]!}${n % 2 ? '女士' : '先生'}`,
        mobile: `137${String(20_480_033 + n * 6151).slice(-8)}`,
        wechat: n % 3 ? `floor${5100 + n * 17}` : '',
        remark: n % 5 ? '' : '家里有老人和小孩，优先环保等级',
        address:
          n % 7 === 3
            ? ''
            : `${estates[n % estates.length]!}${1 + (n % 18)}幢${1 + (n % 22)}0${1 + (n % 4)}室`,
        follow_id,
        cooperation_user_ids: n % 6 === 2 ? [16] : [],
        clue_id: 0,
        community_id: 0,
        source_type_id: 0,
        source_id: 0,
        creator_id: follow_id,
        tag_ids: [],
        pins: [],
        created_at: stamp(daysFrom(now, -age - 6, `${9 + (n % 9)}:${10 + (n % 50)}`)),
        updated_at: stamp(daysFrom(now, -age, `${9 + (n % 8)}:${10 + ((n * 3) % 50)}`)),
      })
    }
  }
  give(brand, 5, 24)
  give(brand, 7, 22)
  give(brand, 21, 25)
  give(brand, 22, 3)
  for (const user of [18, 15, 16]) give(brand, user, 8)
  for (let user = 101; user <= 120; user++) give(brand, user, 1)
  give(store, 30, 9)
  give(store, 32, 21)
}
