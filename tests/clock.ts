import type { Page } from '@playwright/test'
import type { Server } from '../server/app'
import { toSatellite } from '../src/platform/coordinates'
import { button, top } from './app'
import { setTime } from './time'

export const sign = '/sub-packages/sign/pages'

/** Sets the clocks of browser and server, which go on from there. 1 January 2035 is a Monday without any record. */
export async function setClocks(
  page: Page,
  server: Server,
  dayOfJanuary: number,
  time: string,
): Promise<void> {
  const moment = new Date(`2035-01-${String(dayOfJanuary).padStart(2, '0')}T${time}`)
  await setTime(page, server, moment)
}

/** Puts the phone some metres north of the brand's showroom. */
export async function standAt(page: Page, metres: number): Promise<void> {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation(toSatellite({ latitude: 31.23 + metres / 111319.5, longitude: 121.47 }))
}

export const clockFace = (page: Page) => button(page, /^\d\d:\d\d .+打卡$/)
export const clockResult = (page: Page) => top(page).locator('.after-sign')
