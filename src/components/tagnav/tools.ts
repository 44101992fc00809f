import { markRaw, type Component } from 'vue'
import Sort from '~icons/ph/arrows-down-up-bold'
import Funnel from '~icons/ph/funnel-bold'
import FunnelFill from '~icons/ph/funnel-fill'
import Search from '~icons/ph/magnifying-glass-bold'
import Tag from '~icons/ph/tag-bold'
import TagFill from '~icons/ph/tag-fill'

/** An entry of the row under a list's head; the page that owns it says whether it is active. */
export interface Tool {
  title: string
  icon: Component
  iconAcitve: Component
  isActive: boolean
}

const icons = {
  搜索: [Search, Search],
  筛选: [Funnel, FunnelFill],
  排序: [Sort, Sort],
  标签: [Tag, TagFill],
} satisfies Record<string, [Component, Component]>

export type ToolTitle = keyof typeof icons

/** The tools that most lists have, none of them active. */
export const newTools = (...titles: ToolTitle[]): Tool[] =>
  titles.map(title => {
    const [icon, iconAcitve] = icons[title].map(markRaw) as [Component, Component]
    return { title, icon, iconAcitve, isActive: false }
  })
