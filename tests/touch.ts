import { expect, type Locator, type Page } from '@playwright/test'

type Point = { x: number; y: number }

export async function finger(page: Page) {
  const phone = await page.context().newCDPSession(page)
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints })
}

/** The middle of a row, once it stands still and nothing covers it. */
async function middleOf(row: Locator): Promise<Point> {
  await row.tap({ trial: true })
  const { x, y, width, height } = (await row.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}

export async function swipe(
  page: Page,
  [x, y]: [number, number],
  [toX, toY]: [number, number],
): Promise<void> {
  const touch = await finger(page)
  await touch('touchStart', { x, y })
  await touch('touchMove', { x: toX, y: toY })
  await touch('touchEnd')
}

/** Swipes a `swipe-row` open and taps one of the buttons behind it. */
export async function swipeAndTap(row: Locator, action: string): Promise<void> {
  const touch = await finger(row.page())
  const { x, y } = await middleOf(row)
  await touch('touchStart', { x: x + 100, y })
  for (const left of [50, 0, -100]) await touch('touchMove', { x: x + left, y })
  await touch('touchEnd')
  await row.getByRole('button', { name: action }).click()
}

/** Holds a row of a `drag-list` and drops it where another one is. */
export async function dragOnto(row: Locator, other: Locator): Promise<void> {
  const touch = await finger(row.page())
  const to = await middleOf(other)
  const place = await other.getAttribute('style')
  await touch('touchStart', await middleOf(row))
  await expect(row).toHaveClass(/dragged/)
  await touch('touchMove', to)
  await expect(other).not.toHaveAttribute('style', place!)
  await touch('touchEnd')
}
