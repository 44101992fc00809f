// A new version of the app is a new start page, which names new files. The service worker keeps both, so that the
// installed app starts without a network.

let isAnnounced = false
let announce: (isNeeded: boolean) => void = () => {}

/** Fetches the start page; answers with the addresses of its files when it belongs to another version. */
async function newVersion(): Promise<string[] | undefined> {
  const running = document.querySelector<HTMLScriptElement>('script[type=module][src]')
  const reply = await fetch('/', { cache: 'no-cache' })
  const page = await reply.text()
  // A café's network may answer with a page of its own.
  if (!running || !reply.ok || !page.includes('<div id="app">')) return undefined
  const files = [...new Set(page.match(/\/assets\/[\w.-]+/g))]
  return files.includes(new URL(running.src).pathname) ? undefined : files
}

/**
 * Looks for a new version, and tells when it has been downloaded. It `isNeeded` where a page doesn't come: the files of
 * the running version may be gone from the server, so that who has put the update off is told again.
 */
export async function lookForUpdate(isNeeded = false): Promise<void> {
  if ((isAnnounced && !isNeeded) || document.visibilityState !== 'visible') return
  try {
    const files = await newVersion()
    if (!files || (isAnnounced && !isNeeded)) return
    await Promise.all(files.map(file => fetch(file)))
    isAnnounced = true
    announce(isNeeded)
  } catch {
    // Without a network the next look finds it.
  }
}

/** Tells when a new version has been downloaded: it is looked for now and whenever the app comes to the front. */
export function onUpdateReady(listener: typeof announce): void {
  announce = listener
  void navigator.serviceWorker?.register('/sw.js').catch(() => {})
  document.addEventListener('visibilitychange', () => void lookForUpdate())
  void lookForUpdate()
}

/** Starts the app anew, with the version that has been downloaded, on the page where the user is. */
export function applyUpdate(): void {
  location.reload()
}
