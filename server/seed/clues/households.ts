/*
 * Makes up names, contacts, addresses and project details for leads from a number alone.
 * `householdsOf` reads the company's communities and tags once, and the function it returns picks
 * from them by remainders, so the same number gives the same household. Different multipliers keep
 * the lists from moving in step.
 */
import { SystemTagType } from '../../../src/utils/clue-codes'
import type { Seeding } from '../../frame/api'
import { ClueType, type Household } from '../../model/clues'
import { communities } from '../../model/communities'
import { tagsOf } from '../../model/system-tags'

const surnames = [
  ...'林高唐许何郭马罗梁宋郑谢韩冯于董萧程曹袁邓傅沈曾彭吕苏卢蒋蔡贾丁魏薛叶阎余潘杜戴夏钟汪田任姜',
]
const longNames = ['上官先生和太太', '司徒女士', '湖畔民宿改造项目部-负责人慕容先生', '诸葛先生']
const firms = [
  '上海绿筑装饰设计工程有限公司',
  '云栖酒店管理公司',
  '启明幼儿园',
  '澜庭长租公寓',
  '知行联合办公',
]
const remarks = [
  '',
  '家里有老人和小孩，优先考虑环保等级。',
  '',
  '全屋地暖，担心实木变形；太太喜欢浅色，先生想要耐脏的。\n只有周末能到店。',
]

/** The choice that the number `n` falls on. */
export const nth = <T>(choices: readonly T[], n: number): T => choices[n % choices.length]!

/** Makes up the households of a company; each number gives another one, with a phone number of its own. */
export function householdsOf({ db, picture }: Seeding, company_id: number) {
  const places = communities(db).list({ company_id })
  const tags = (type: number) => tagsOf(db, company_id, type).map(({ id }) => id)
  const [houseTypes, styles, stages] = [
    tags(SystemTagType.houseType),
    tags(SystemTagType.decorStyle),
    tags(SystemTagType.decorProgress),
  ]
  const rooms = [picture('room', 0), picture('room', 1)]

  // Areas run from 400 to 2050 in steps of 150, kept as strings: number 5 gives 1150.
  const project = (n: number): Household['values'] => ({
    company_name: nth(firms, n),
    project_area: String(400 + (n % 12) * 150),
    expect_price: nth(['10万至20万', '20万至50万', '50万以上'], n),
  })
  // Areas run from 68 to 177: number 10 gives 68 + 130 % 110 = 88.
  const home = (n: number): Household['values'] => ({
    house_type: nth(houseTypes, n),
    house_area: String(68 + ((n * 13) % 110)),
    ...(n % 3 > 0 && { decor_style: nth(styles, n), start_stage: nth(stages, n + 2) }),
    ...(n % 5 === 0 && { site_pictures: rooms, brand_grade: '示范品牌' }),
  })

  return (n: number, type: number = ClueType.consumer): Household => {
    // Steps of five reach all 21 communities of the brand; a list whose length is a multiple of
    // five would be used only in part.
    const { id, address, province_id, city_id, area_id } = nth(places, n * 5)
    const isBusiness = type === ClueType.business
    const title = isBusiness ? '经理' : n % 3 ? '先生' : '女士'
    // Numbers 5, 16, 27 and so on have no phone. They keep their WeChat name, so nobody is left
    // without a contact.
    const hasPhone = n % 11 !== 5
    // Number 1 becomes 罗先生 in flat 2幢202室. Only the part of the community's address before the
    // comma is used.
    return {
      name: n % 37 === 12 ? nth(longNames, n) : nth(surnames, n * 7) + title,
      phone: hasPhone ? `139${10_260_017 + n * 7919}` : '',
      wechat: hasPhone && n % 3 === 1 ? '' : `home_${8200 + n * 13}`,
      province_id,
      city_id,
      area_id,
      community_id: id,
      address: `${address.split('，')[0]}${1 + (n % 18)}幢${1 + (n % 22)}0${1 + (n % 4)}室`,
      values: { ...(isBusiness ? project(n) : home(n)), remark: nth(remarks, n) },
    }
  }
}
