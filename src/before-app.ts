// It declares `earlyReplies`.
import type {} from './platform/http'

/**
 * What the HTML knows of the code: the scripts that each piece on demand `needs`, itself first, as numbers in `files`;
 * and the piece of each page, under the path of the page or of its folder.
 */
export interface ScriptTable {
  files: string[]
  needs: number[][]
  pages: Record<string, number>
}

/**
 * Runs in the HTML before any other code has come: the build puts the text of this function there, so it can use
 * nothing from outside itself but types.
 */
export function beforeApp({ files, needs, pages }: ScriptTable, apiBaseUrl: string): void {
  addEventListener(
    'error',
    ({ target }) => {
      if (target instanceof HTMLScriptElement) document.documentElement.className = 'cut'
      if (target instanceof HTMLLinkElement && target.rel === 'stylesheet')
        setTimeout(() => target.replaceWith(target.cloneNode()), 1000)
    },
    true,
  )

  // Many browsers remember a failed import for as long as the app runs. So nothing is imported on demand before
  // all its scripts have come: the build turns each such import into a call of `importPiece`.
  const urls = files.map(file => '/assets/' + file.replace('/assets/', ''))
  /** Runs once for each script; what has failed runs again when it is next asked for. */
  function once<T>(run: (url: string) => Promise<T>) {
    const runs: Record<string, Promise<T>> = {}
    const forget = (url: string) => (error: unknown) => {
      delete runs[url]
      throw error
    }
    return (url: string) => (runs[url] ??= run(url).catch(forget(url)))
  }
  async function fetchScript(url: string): Promise<string> {
    const response = await fetch(url)
    // A café's network may answer with a page of its own.
    if (!response.ok || !/javascript/.test(response.headers.get('Content-Type') ?? '')) throw new Error(url)
    return response.text()
  }
  const prepareScript = once(async url => {
    await fetchScript(url)
    // The browser reads it while others are on their way.
    const link = Object.assign(document.createElement('link'), { rel: 'modulepreload', href: url })
    document.head.append(link)
  })
  const preparePiece = (numbers: number[] = []) =>
    Promise.all(numbers.map(number => prepareScript(urls[number]!)))
  // Where the browser keeps no files, the import fetches them again and can fail: then a copy takes its place.
  const copyScript = once(async url => {
    let text = await fetchScript(url)
    for (const [, file] of text.matchAll(/(?:from|import)"\.\/([\w.-]+)"/g))
      text = text.replace(`"./${file}"`, `"${await importable('/assets/' + file)}"`)
    return URL.createObjectURL(new Blob([text], { type: 'text/javascript' }))
  })
  const importable = (url: string): Promise<string> =>
    import(url).then(
      () => location.origin + url,
      () => copyScript(url),
    )
  /** Its name is that of its file, without the folder and the hash. */
  async function importPiece(name: string): Promise<unknown> {
    const piece = needs.find(([own]) => urls[own!]!.slice(8, -11) === name)!
    await preparePiece(piece)
    return import(await importable(urls[piece[0]!]!))
  }
  Object.assign(window, { importPiece })

  // The code of the first screen and the first reads of the app don't wait for the app.
  let token = ''
  try {
    token = JSON.parse(localStorage.getItem('token') || '""')
  } catch {
    // Without one he signs in.
  }
  const entry = '/pages/index/workbench'
  let page = location.hash.slice(1).split('?')[0]!.replace(/^\/?$/, entry)
  const needsToken = !page.startsWith('/sub-packages/login/')
  if (needsToken && !token) page = '/sub-packages/login/pages/login'
  preparePiece(needs[(pages[page] ?? pages[page.replace(/\/[^/]*$/, '')])!]).catch(() => {})
  if (!token || !needsToken) return
  const reads: string[] = []
  if (page === entry)
    reads.push(
      '/framework/push/index/getUnreadNum',
      '/manage/basic/stat/getPrivilegeMenu?module_type=target_manage',
    )
  if (page !== entry && !localStorage.uni_userRightList)
    reads.push('/account/user/role/getPermissionsList', '/account/user/role/getUserMenuList')
  if (page !== entry && !localStorage.uni_companyDetail) reads.push('/account/company/index/details')
  window.earlyReplies = reads.map(path => {
    const url = apiBaseUrl + path
    const text = fetch(url, { headers: { Authorization: token } }).then(response => response.text())
    text.catch(() => {})
    return { url, token, sentAt: performance.now(), text }
  })
}
