// Lets the installed app start without a network. It keeps the start page and the app's own files, whose names
// change with their content; replies of the server are never kept.

const START = '/'
const PATIENCE = 4000

self.addEventListener('install', event => {
  self.skipWaiting()
  event.waitUntil(fetch(START, { cache: 'no-cache' }).then(keepStart))
})

self.addEventListener('activate', event => {
  event.waitUntil(Promise.all([self.clients.claim(), self.registration.navigationPreload?.enable()]))
})

self.addEventListener('fetch', event => {
  const { request } = event
  const url = new URL(request.url)
  if (request.method !== 'GET' || url.origin !== location.origin) return
  if (url.pathname === START) event.respondWith(start(event))
  else if (url.pathname.startsWith('/assets/')) event.respondWith(file(request))
})

// Every version of the app has a store of its own. The one before stays, for a page that still runs on it.
const stores = async () => (await caches.keys()).sort()

async function newestStore() {
  const name = (await stores()).at(-1)
  return name && caches.open(name)
}

const keptStart = async () => (await newestStore())?.match(START)

/** The start page comes from the network, so that it is the newest; where that is slow or gone, as it was kept. */
async function start(event) {
  const fresh = Promise.resolve(event.preloadResponse).then(preloaded => preloaded ?? fetch(event.request))
  event.waitUntil(fresh.then(response => keepStart(response.clone())).catch(() => {}))
  const late = new Promise(resolve => setTimeout(resolve, PATIENCE))
  const response = await Promise.race([fresh, late]).catch(() => undefined)
  return response?.ok ? response : ((await keptStart()) ?? fresh)
}

async function keepStart(response) {
  const page = await response.clone().text()
  // A café's network may answer with a page of its own.
  if (!response.ok || !page.includes('<div id="app">')) return
  if ((await (await keptStart())?.text()) === page) return
  const older = await stores()
  const store = await caches.open(`app-${Date.now()}`)
  await store.addAll(new Set(page.match(/\/assets\/[\w.-]+/g)))
  await store.put(START, response)
  await Promise.all(older.slice(0, -1).map(name => caches.delete(name)))
}

async function file(request) {
  const kept = await caches.match(request, { ignoreVary: true })
  if (kept) return kept
  const response = await fetch(request)
  if (response.ok) await (await newestStore())?.put(request, response.clone())
  return response
}
