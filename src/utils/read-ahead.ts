import type { ComponentOptions } from 'vue'
import { preparePage } from '@/platform/pages'
import { inComingPage } from '@/platform/pages/page'
import { sendReadsOf } from './request'

declare module 'vue' {
  interface ComponentCustomOptions {
    /**
     * What a page loads when it opens, made by the composables that its setup calls too. They run once more, at the
     * tap, so they must only declare: what changes something belongs in `onLoad` or `onShow`.
     */
    readAhead?: () => { load(): unknown }[]
  }
}

/** Fetches the code of a page that is about to open, and sends its first reads; its own calls take their replies. */
export async function readAhead(address: string): Promise<void> {
  const page = await preparePage(address)
  const loads = (page?.component.value as ComponentOptions | undefined)?.readAhead
  // The page of a push message may have to enter another company first.
  if (!page || !loads || page.query.from === '1') return
  inComingPage(page, () => sendReadsOf(() => loads().forEach(part => part.load())))
}
