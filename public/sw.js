// Lets the installed app start without a network. It keeps the start page and the app's own files, whose names
// change with their content; replies of the server are never kept.

const START = '/'
const PATIENCE = 4000

self.addEventListener('install', event => {
  self.skipWaiting()
  // Where nothing can be kept, the new worker is needed all the same.
  event.waitUntil(fetch(START, { cache: 'no-cache' }).then(keepStart).catch(() => {}))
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
// Its start page comes last: without one the download was cut short, and the version doesn't count.
async function newestVersion() {
  for (const name of (await caches.keys()).sort().reverse())
    if (await caches.match(START, { cacheName: name })) return name
}

async function newestStore() {
  const name = await newestVersion()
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
  const last = await newestVersion()
  const others = (await caches.keys()).filter(name => name !== last)
  await Promise.all(others.map(name => caches.delete(name)))
  const store = await caches.open(`app-${Date.now()}`)
  await store.addAll(new Set(page.match(/\/assets\/[\w.-]+/g)))
  // The page doesn't name what the app's own script imports.
  const script = await (await store.match(page.match(/\/assets\/app-[\w-]+\.js/)[0])).text()
  await store.addAll(Array.from(script.matchAll(/from"\.(\/[\w.-]+)"/g), ([, name]) => `/assets${name}`))
  await store.put(START, response)
}

async function file(request) {
  const kept = await caches.match(request, { ignoreVary: true })
  if (kept) return kept
  const response = await fetch(request)
  // A phone without room keeps nothing, and needs its file all the same.
  if (response.ok) await newestStore().then(store => store?.put(request, response.clone())).catch(() => {})
  return response
}
