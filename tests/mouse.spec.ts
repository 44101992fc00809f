import type { Locator } from '@playwright/test'
import { button, expect, owner, test, toast, top } from './app'

// The app as one tries it on a computer.
test.use({ hasTouch: false, isMobile: false, viewport: { width: 1280, height: 800 } })

async function drag(what: Locator, x: number, y: number): Promise<void> {
  const mouse = what.page().mouse
  await what.hover()
  const box = (await what.boundingBox())!
  await mouse.down()
  await mouse.move(box.x + box.width / 2 + x, box.y + box.height / 2 + y, { steps: 10 })
  await mouse.up()
}

test('a mouse swipes rows, which then do not open, and turns wheels', async ({ page, signIn }) => {
  await signIn(owner, '/sub-packages/get-task/pages/people-setting')
  await drag(top(page).getByText('全员日常任务'), -150, 0)
  await expect(button(page, '删除').first()).toBeInViewport()
  // What is dragged gets no click, but the next key does.
  await button(page, '删除').first().press('Enter')
  await expect(toast(page)).toContainText('含有成员')

  await signIn(owner)
  await button(page, '本月').click()
  await page.getByText('自定义开始时间').click()
  const year = page.locator('.van-picker-column__item--selected:visible').first()
  const thisYear = await year.innerText()
  const lastYear = `${parseInt(thisYear) - 1}年`
  // Nobody holds the mouse quite still in a click.
  await drag(page.locator('.van-picker-column').first().getByText(lastYear), 0, 2)
  await expect(year).toHaveText(lastYear)
  await drag(year, 0, 88)
  await expect(year).not.toHaveText(lastYear)
})
