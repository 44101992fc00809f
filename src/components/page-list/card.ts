import type { Component } from 'vue'

export type CardKind = 'clues' | 'customer' | 'sweepFloor' | 'allianceClues' | 'partner'

/** What a card reads of a record; each kind has some of it. */
export interface CardRecord {
  id?: number | string
  name?: string | null
  phone?: string | null
  mobile?: string | null
  wechat?: string | null
  /** 1 for yes, like the two below. */
  isRemind?: number
  isHelper?: number
  isTop?: number
  /** Offers the menu by which a record is pinned. */
  isMoreShow?: boolean
  /** "tob" or "toc". */
  typeName?: string | null
  /** How often the same contact came again. */
  repeat_add_num?: number | null
  updated?: string
  address?: string | null

  lastFollowMsg?: string | null
  lfs_username?: string | null

  clue_name?: string | null
  recommend_count?: number
  deal_count?: number
  data_list?: readonly { value?: unknown }[] | null
  dynamic_list?: readonly { type_name?: string; content?: string | null }[] | null

  communityName?: string | null
  regionName?: string | null
  createdAt?: string
  creator?: string | null

  gain?: number | string
  deal?: number | string
  source?: string | null

  contact?: string
}

export interface CardButton {
  text: string
  icon?: Component
  type?: 'primary' | 'default'
}

interface Line {
  label: string
  value?: unknown
  /** Words before the value, in blue. */
  topic?: string
  /** The latest news may take two lines. */
  long?: boolean
  link?: boolean
}

/** The labelled lines of a card. */
export function cardLines(kind: CardKind, record: CardRecord): Line[] {
  const { address } = record
  switch (kind) {
    case 'clues':
      return [
        { label: '地址', value: address },
        { label: '动态', value: record.lastFollowMsg, long: true },
        { label: '跟进人', value: record.lfs_username },
      ].filter(line => line.value)
    case 'customer': {
      const place = record.data_list?.[0]?.value
      const news = record.dynamic_list?.[0]
      return [
        ...(place ? [{ label: '地址', value: place }] : []),
        ...(news ? [{ label: '动态', topic: `#${news.type_name}#`, value: news.content, long: true }] : []),
      ]
    }
    case 'sweepFloor':
      return [
        { label: '小区', value: record.communityName || '-' },
        { label: '房号', value: address || '-' },
        { label: '省市区', value: record.regionName || '-' },
      ]
    case 'partner':
      return [{ label: '联系人', value: record.contact || '--' }]
    case 'allianceClues':
      return [
        { label: '区域', value: address },
        { label: '获取/成交', value: `${record.gain}/${record.deal}` },
        { label: '来源', value: record.source, link: true },
      ]
  }
}

/** A card's button can be used when there is somebody to reach by it. */
export const canPress = (button: CardButton, { mobile, phone, wechat }: CardRecord): boolean =>
  !!(button.text === '拨打' ? (mobile ?? phone) : wechat)?.trim()
