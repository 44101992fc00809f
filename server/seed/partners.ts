/*
 * Fills the partner tables for the brand and the store. Six tags go in first under fixed ids, then
 * each company's rows are turned into partners whose owner, dates and gaps all follow from the
 * row's index, so every run against the same clock gives the same data. Each insert is followed by
 * two operation-log entries, backdated to match the partner's own timestamps.
 */
import type { Seeding } from '../frame/api'
import { daysFrom, stamp } from '../frame/time'
import { actingAt } from '../model/acting'
import { logOperation } from '../model/operation-log'
import { partners, partnerTags } from '../model/partners'
import { brand, store } from './organisation'

export const after = ['organisation']

/**
 * Tag ids are fixed here rather than generated, so the rows below can name a tag before any tag is
 * inserted.
 */
const designer = 1
const studio = 2
const builder = 3
const foreman = 4
const estate = 5
const alliance = 6

const brands: [name: string, tag_id: number, contact: string, position: string][] = [
  ['木言设计工作室', designer, '苏晴', '主案设计师'],
  ['上海绿筑装饰设计工程有限公司（闵行分公司）', studio, '陈志远', '项目经理'],
  ['青禾空间设计', studio, '何雨桐', '设计总监'],
  ['老孟施工队', foreman, '孟庆山', '工长'],
  ['春申景城物业服务中心', estate, '金丽华', '客服主管'],
  ['朴舍室内设计', designer, '欧阳子墨', '创始人'],
  ['申城雅居装饰', builder, '杜明', '采购经理'],
  ['暖冬地暖', alliance, '夏冬', '店长'],
  ['一间软装', designer, '叶知秋', '软装设计师'],
  ['筑家整装', builder, '范伟东', '市场总监'],
  ['半山建筑事务所', studio, '程一帆', '合伙人'],
  ['安庆木工班组', foreman, '汪根生', '班组长'],
  ['明窗门窗', alliance, '潘晓东', '经理'],
  ['康城物业', estate, '戴春梅', ''],
  ['留白设计', designer, '白露', '设计师'],
  ['恒美装潢', builder, '姜涛', '总经理'],
  ['简境空间', studio, '钟嘉禾', '设计师'],
  ['南通阿强装修队', foreman, '施国强', '工长'],
  ['悦厨橱柜', alliance, '任静', '店长'],
  ['栖木民宿设计', studio, '余舟', '主理人'],
  ['拾光设计', designer, '田甜', '设计师'],
  ['浦江人家装饰', builder, '薛峰', '工程部经理'],
  ['R&D 设计 #3 组', studio, 'Leo', '组长'],
]
const stores: typeof brands = [
  ['湖畔设计', designer, '楼晓雯', '设计师'],
  ['钱塘良匠装饰', builder, '俞建军', '项目经理'],
]

export default ({ db, now }: Seeding): void => {
  const tag = (id: number, company_id: number, name: string) =>
    partnerTags(db).insert({ id, company_id, name })
  // Three tags are filed under company 0 and three under the brand. The store's rows use just
  // designer and builder, both from the first group.
  tag(designer, 0, '设计师')
  tag(studio, 0, '设计公司')
  tag(builder, 0, '装修公司')
  tag(foreman, brand, '工长')
  tag(estate, brand, '物业')
  tag(alliance, brand, '异业联盟')

  const give = (company_id: number, staff: number[], rows: typeof brands) =>
    rows.forEach(([name, tag_id, user_name, position], n) => {
      // Staff take turns by row: with five people, row 6 goes to index 1, user 7.
      const user_id = staff[n % staff.length]!
      const created_at = stamp(daysFrom(now, -200 + n * 7, '10:35'))
      // Creation dates move forward by 7 days a row while updates move back by 2. Row 22, the
      // last, is created 46 days ago and updated 45 days ago; one more row would be updated before
      // it was created.
      const updated_at = stamp(daysFrom(now, -1 - n * 2, '15:10'))
      // Gaps are spread by index: rows 4, 11 and 18 lack a phone, every third row lacks a wechat,
      // and row 11 lacks both. Row 2 alone is pinned, for the whole staff list.
      const partner = partners(db).insert({
        company_id,
        name,
        tag_id,
        user_name,
        position,
        phone: n % 7 === 4 ? '' : `136${21_700_045 + n * 8117}`,
        wechat: n % 3 === 2 ? '' : `design_${310 + n * 7}`,
        remark: n % 4 ? '' : '主做大平层和别墅，每月一次样板更新；合作费用按季度结算。',
        introducer_id: user_id,
        creator_id: user_id,
        top_user_ids: n === 2 ? staff : [],
        created_at,
        updated_at,
      })
      logOperation(actingAt(db, user_id, created_at), 'partner', partner, '创建了合作伙伴')
      logOperation(actingAt(db, user_id, updated_at), 'partner', partner, '修改了联系人、电话')
    })
  give(brand, [5, 7, 15, 16, 18], brands)
  give(store, [30, 32], stores)
}
