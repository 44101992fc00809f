import { startErrand } from './background'
import { showToast } from './feedback'
import { afterPageAndOpener } from './pages/shell'

/** A file on the phone, at an address that pictures, players and uploads take. */
export interface LocalFile {
  path: string
  name: string
  /** In bytes. */
  size: number
  type: string
}

/** How long an upload or a download may take, in ms. */
const PATIENCE = 60000

// An address like "blob:…" leads to the bytes only, not to the name under which the file is to be stored.
const files = new Map<string, File>()

/** How long a file outlives its pages, in ms: a save that the user didn't wait for may still be uploading. */
const AFTERLIFE = 5 * PATIENCE

/** Gives a file an address, which holds as long as the present page or the one that opened it. */
export function keepFile(file: File): LocalFile {
  const path = URL.createObjectURL(file)
  files.set(path, file)
  afterPageAndOpener(() => setTimeout(() => releaseFile(path), AFTERLIFE))
  return { path, name: file.name, size: file.size, type: file.type }
}

/** Gives the memory of a file back; its address leads nowhere from then on. */
export function releaseFile(path: string): void {
  if (files.delete(path)) URL.revokeObjectURL(path)
}

/** The file at an address: on the phone, or a public one of a server. */
export const fileAt = async (path: string): Promise<File> => files.get(path) ?? fetchFile({ url: path })

/**
 * Gives a file to the phone, which keeps it or shows it with what it has for its kind. False in WeChat's browser, which
 * takes no files: the user has been told what to do.
 */
export function openDocument({ path, name }: Pick<LocalFile, 'path' | 'name'>): boolean {
  if (/MicroMessenger/i.test(navigator.userAgent)) {
    showToast('微信中无法保存文件，请点击右上角，在浏览器中打开', 3000)
    return false
  }
  const link = document.createElement('a')
  link.href = path
  link.download = name
  startErrand()
  link.click()
  return true
}

interface Transfer {
  url: string
  header?: Record<string, string>
  /** In ms. */
  timeout?: number
}

async function transfer({ url, header, timeout = PATIENCE }: Transfer, body?: FormData) {
  const controller = new AbortController()
  const overdue = setTimeout(() => controller.abort(), timeout)
  try {
    const request = { method: body ? 'POST' : 'GET', headers: header, body, signal: controller.signal }
    const response = await fetch(url, request)
    return { response, content: await response.blob() }
  } finally {
    clearTimeout(overdue)
  }
}

interface Upload extends Transfer {
  path: string
  /** The form field of the file. */
  name: string
  fields?: Record<string, string>
}

/** Sends a file as a form; answers with the text of the reply, whatever its status. */
export async function uploadFile({ path, name, fields = {}, ...options }: Upload): Promise<string> {
  const form = new FormData()
  for (const [field, value] of Object.entries(fields)) form.append(field, value)
  const file = await fileAt(path)
  form.append(name, file, file.name)
  return (await transfer(options, form)).content.text()
}

async function fetchFile(options: Transfer): Promise<File> {
  const { response, content } = await transfer(options)
  if (!response.ok) throw new Error(`download:fail ${response.status}`)
  return asFile(response, content, options.url)
}

const asFile = ({ headers }: Response, content: Blob, url: string) =>
  new File([content], fileName(headers, url), { type: content.type })

/**
 * Fetches a document. A server that refuses answers with JSON in place of it, which may not be marked as such but has
 * the names of a reply: then it is that text.
 */
export async function downloadFile(options: Transfer): Promise<LocalFile | string> {
  const { response, content } = await transfer(options)
  const isReply =
    content.type.includes('application/json') ||
    /^\s*\{\s*"(code|msg|data)"/.test(await content.slice(0, 20).text())
  if (isReply) return content.text()
  if (!response.ok) throw new Error(`download:fail ${response.status}`)
  return keepFile(asFile(response, content, options.url))
}

function fileName(headers: Headers, url: string): string {
  const disposition = headers.get('content-disposition') ?? ''
  const escaped = /filename\*=(?:UTF-8'')?([^;]+)/i.exec(disposition)?.[1]
  const plain = /filename="?([^";]+)/i.exec(disposition)?.[1]
  const last = /^(data|blob):/.test(url) ? '' : new URL(url, location.href).pathname.split('/').at(-1)
  const name = escaped ?? plain ?? last
  // Phones choose by the ending with what a file is opened.
  const unnamed = `file.${(headers.get('content-type') ?? '').match(/\/(\w+)/)?.[1] ?? 'bin'}`
  try {
    return decodeURIComponent(name || unnamed)
  } catch {
    return name || unnamed
  }
}
