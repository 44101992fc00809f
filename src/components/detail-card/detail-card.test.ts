/*
 * Renders the card with shared defaults that each row overrides, and compares its whole text, so
 * missing, extra or misplaced parts all fail.
 */
import { createApp, h } from 'vue'
import { expect, test } from 'vitest'
import DetailCard from './detail-card.vue'

const detailData = { name: '王一', repeat_add_num: 0, updated_at: '12-26 09:12' }
const tagList = [{ name: '旧房' }]

// A `repeat_add_num` of 1 reads as 第2次, and without `updated_at` the tip stands alone.
test.each([
  [{}, '王一状态+添加标签更新于：12-26 09:12金额'],
  [{ tagList }, '王一状态旧房+修改标签更新于：12-26 09:12金额'],
  [{ tagList, isEditShow: false }, '王一状态旧房更新于：12-26 09:12金额'],
  [{ detailData: { name: '王一', repeat_add_num: 1 } }, '王一状态第2次留资+添加标签更新于：金额'],
  [{ tagList, cardOther: false }, '状态金额'],
])('%o', (props, text) => {
  const host = document.createElement('div')
  const slots = { topLeft: () => '状态', money: () => '金额' }
  createApp(() => h(DetailCard, { detailData, tip: '更新于：', ...props }, slots)).mount(host)
  expect(host.textContent).toBe(text)
})
