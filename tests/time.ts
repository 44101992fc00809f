import type { Page } from '@playwright/test'
import type { Server } from '../server/app'
import { test } from './app'

/** Sets the clocks of browser and server, which go on from there. */
export async function setTime(page: Page, server: Server, moment: Date): Promise<void> {
  server.clock.set(moment)
  await page.clock.setSystemTime(moment)
}

/** The demonstration targets belong to the present month, so every test of the file begins in the middle of it. */
export function stayInMidMonth(): Date {
  const today = new Date()
  const moment = new Date(today.getFullYear(), today.getMonth(), 15, 12)
  test.beforeEach(({ page, server }) => setTime(page, server, moment))
  return moment
}

/** The demonstration rows count from the server's start, so every test of the file begins on that day. */
export function stayOnFirstDay(): void {
  let start: Date | undefined
  test.beforeEach(({ page, server }) => setTime(page, server, (start ??= server.clock.now())))
}
