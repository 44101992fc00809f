import { expect, type Page, type Request } from '@playwright/test'

export const api = /\/(account|manage|framework)\//

/** Follows the page's calls to the server. */
export function watchCalls(page: Page) {
  const underWay = new Set<Request>()
  const broken: string[] = []
  const refused: string[] = []
  let made = 0
  page.on('request', request => {
    if (!api.test(request.url())) return
    underWay.add(request)
    made++
  })
  page.on('requestfinished', request => underWay.delete(request))
  page.on('requestfailed', request => underWay.delete(request))
  page.on('response', async response => {
    if (!api.test(response.url())) return
    if (!response.ok()) return void broken.push(`${response.status()} ${response.url()}`)
    // A file is no JSON, and the body of a reply is gone once its page has been left.
    const reply = (await response.json().catch(() => undefined)) as { code: number; msg: string } | undefined
    if (reply?.code) refused.push(`${reply.msg} ${response.url()}`)
  })
  const twoFrames = () =>
    page.evaluate(() => new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done))))
  return {
    broken,
    refused,
    /** Waits until all calls are answered and the answers have led to no further ones. */
    async settled() {
      for (let seen = -1; seen !== made; await twoFrames()) {
        seen = made
        await expect.poll(() => underWay.size, { intervals: [20] }).toBe(0)
      }
    },
  }
}
