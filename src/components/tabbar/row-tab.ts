import type { Component } from 'vue'
import type { Right } from '@/store/records/rights'

export interface RowTab {
  text: string
  img?: Component
  /** Shown while the tab is the current one. */
  active_img?: Component
  badge?: number | string
}

/** An entry of the bar that joins the main pages of a business area. */
export interface TabbarItem extends RowTab {
  /** None for the page that shows the bar. */
  url?: string
  /** The permission without which the entry isn't there. */
  auth?: Right
}
