import { toCents } from '../../src/utils/money'
import { UploadedFile } from './files'
import { exampleOf, isRecord, Reader, readFields, type Fields, type Input } from './reader'
import { day } from './time'

// The readers, used as `import * as read from '../frame/read'`. An empty text is '' and an empty list is [] unless
// `.required()`; numbers, codes and records must be there unless `.optional()` or `.or(…)`.

export type { Input } from './reader'

/** Numbers arrive as numbers or as text; NaN for anything else. */
function numberOf(value: unknown): number {
  if (typeof value === 'number') return value
  return typeof value === 'string' && /^-?(\d+\.?\d*|\.\d+)$/.test(value.trim()) ? Number(value) : NaN
}

const textOf = (value: unknown): string | undefined =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : undefined

function parseJson(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    return undefined
  }
}

function ranged(min: number, max: number, isValid: (number: number) => boolean): Reader<number> {
  return new Reader({
    parse(value, reject) {
      const number = numberOf(value)
      if (!isValid(number)) return reject()
      return number >= min && number <= max ? number : reject(`应在${min}到${max}之间`)
    },
    zeroIsEmpty: min > 0,
    example: () => Math.min(max, Math.max(min, 1)),
  })
}

/** A whole number from `min` to `max`. */
export const whole = (min: number, max: number): Reader<number> => ranged(min, max, Number.isInteger)

/** A number that may have decimals, such as an area or a latitude; never for money. */
export const decimal = (min: number, max: number): Reader<number> => ranged(min, max, Number.isFinite)

/** The id of a record. Whose record it is, the handler checks: see `own`. */
export const id = (): Reader<number> =>
  new Reader({
    parse(value, reject) {
      const number = numberOf(value)
      return Number.isSafeInteger(number) && number > 0 ? number : reject()
    },
    zeroIsEmpty: true,
    example: id => id,
  })

/** An amount in yuan, read as whole cents. The limits are in yuan. */
export const money = ({ min = 0, max = 999_999_999.99 } = {}): Reader<number> =>
  new Reader({
    parse(value, reject) {
      const yuan = numberOf(value)
      if (!Number.isFinite(yuan)) return reject()
      if (yuan > max) return reject(`不能大于${max}`)
      return yuan < min ? reject(`不能小于${min}`) : toCents(yuan)
    },
    label: '金额',
    example: () => Math.min(max, Math.max(min, 1)),
  })

/** One of some codes or words. */
export const oneOf = <const C extends number | string>(choices: readonly C[]): Reader<C> =>
  new Reader({
    parse: (value, reject) => choices.find(choice => String(choice) === textOf(value)) ?? reject(),
    zeroIsEmpty: !choices.some(choice => String(choice) === '0'),
    example: id => choices[id % choices.length],
  })

/** What a fixed table holds under the key that was sent, such as the order of a list. */
export const entryOf = <T>(table: Readonly<Record<string | number, T>>): Reader<T> =>
  oneOf(Object.keys(table)).map(key => table[key]!)

/** Yes or no, sent as true and false or as 1 and 0; no when empty. */
export const flag = (): Reader<boolean> =>
  new Reader<boolean>({
    parse(value, reject) {
      const word = typeof value === 'boolean' ? String(value) : textOf(value)
      if (word === 'true' || word === '1') return true
      return word === 'false' || word === '0' ? false : reject()
    },
    empty: () => false,
    example: id => id % 2,
  })

/** A text of at most so many characters, without the blanks around it. */
export const text = (maxLength: number): Reader<string> =>
  new Reader({
    parse(value, reject) {
      const text = textOf(value)
      // Neither a null character nor half a surrogate pair survives the database.
      if (text === undefined || /[\0\p{Surrogate}]/u.test(text)) return reject()
      return [...text].length <= maxLength ? text : reject(`不能超过${maxLength}个字`)
    },
    empty: () => '',
    label: '内容',
    example: () => '示例'.slice(0, maxLength),
  })

/** A text of a fixed form: `normalise` answers with the form to keep, or nothing when it is wrong. */
const formed = (label: string, example: string, normalise: (text: string) => string | undefined) =>
  new Reader<string>({
    parse: (value, reject) => normalise(textOf(value) ?? '') ?? reject(),
    empty: () => '',
    label,
    example: () => example,
  })

export const isMobile = (phone: string): boolean => /^1\d{10}$/.test(phone)

export const mobile = (): Reader<string> =>
  formed('手机号', '13900001234', phone => (isMobile(phone) ? phone : undefined))

function stampOf(text: string): string | undefined {
  const parts = /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[ T]([01]?\d|2[0-3]):([0-5]\d)(?::([0-5]\d))?)?$/.exec(text)
  if (!parts) return undefined
  const [year, month, date, ...time] = parts.slice(1).map((part = '0') => part.padStart(2, '0'))
  const named = `${year}-${month}-${date}`
  const exists = day(new Date(Number(year), Number(month) - 1, Number(date))) === named
  return exists ? `${named} ${time.join(':')}` : undefined
}

const dayOf = (text: string) => stampOf(text)?.slice(0, 10)

/** "yyyy-MM-dd". */
export const date = (): Reader<string> => formed('日期', '2026-05-06', dayOf)

/** "yyyy-MM-dd HH:mm:ss"; the seconds, or the whole time of day, may be missing in what is sent. */
export const dateTime = (): Reader<string> => formed('时间', '2036-05-06 10:00', stampOf)

/** "yyyy-MM". */
export const month = (): Reader<string> =>
  formed('月份', '2026-05', text => (dayOf(text) ?? dayOf(`${text}-01`))?.slice(0, 7))

/** "HH:mm". */
export const timeOfDay = (): Reader<string> =>
  formed('时间', '09:00', text => stampOf(`2000-01-01 ${text}`)?.slice(11, 16))

export type Period = [from: string, to: string]

/** The first and the last day, sent as a list or joined by "," or "~"; nothing unless both are there. */
export const period = (): Reader<Period | undefined> =>
  new Reader<Period | undefined>({
    parse(value, _, field) {
      const [from, to] = list(date(), 2).read(
        typeof value === 'string' ? value.replace('~', ',') : value,
        field,
      )
      return from && to ? [from, to] : undefined
    },
    empty: () => undefined,
    label: '时间范围',
    example: () => '2020-01-01,2036-12-31',
  })

/** The path of an uploaded file. Of a full address, as replies carry them, only the path is kept. */
export const storedPath = (): Reader<string> =>
  formed(
    '文件',
    'stored-files/example.png',
    text => /^(?:https?:\/\/[^/]+\/)?(stored-files\/[\w-]{1,64}(?:\.\w{1,8})?)$/.exec(text)?.[1],
  )

/** A file of a form; only calls that take one may be large. */
export const file = (): Reader<UploadedFile> =>
  new Reader({
    parse: (value, reject) => (value instanceof UploadedFile ? value : reject()),
    label: '文件',
    whenMissing: '请选择要上传的文件',
    example: () => new UploadedFile('example.png', new Uint8Array([1])),
    isFile: true,
  })

function itemsOf(value: unknown): unknown[] | undefined {
  if (typeof value === 'string' && value.trim().startsWith('[')) return itemsOf(parseJson(value))
  if (typeof value === 'string') return value.split(',')
  if (typeof value === 'number') return [value]
  if (Array.isArray(value)) return value
  if (isRecord(value) && Object.keys(value).every(key => /^\d+$/.test(key))) return Object.values(value)
}

/** A list, sent as JSON, as JSON text, as text with commas, or under keys with an index. */
export const list = <T>(item: Reader<T>, maxLength = 200): Reader<T[]> =>
  new Reader<T[]>({
    parse(value, reject, field) {
      const items = itemsOf(value) ?? reject()
      if (items.length > maxLength) return reject(`不能超过${maxLength}项`)
      return items.map((each, place) => item.read(each, `${field}[${place}]`))
    },
    empty: () => [],
    label: item.rules.label,
    example: id => [item.rules.example(id)],
  })

/** Ids, each once; "" and 0 among them are dropped. */
export const ids = (maxLength = 2000): Reader<number[]> =>
  list(id().or(0), maxLength).map(ids => [...new Set(ids)].filter(Boolean))

/** Paths of uploaded files. */
export const storedPaths = (maxLength = 20): Reader<string[]> =>
  list(storedPath(), maxLength).map(paths => paths.filter(Boolean))

/** A record with fields of its own, sent as such or as JSON text. */
export const record = <F extends Fields>(fields: F): Reader<Input<F>> =>
  new Reader({
    parse(value, reject, field) {
      const raw = typeof value === 'string' ? parseJson(value) : value
      return isRecord(raw) ? readFields(fields, raw, `${field}.`) : reject()
    },
    example: id => exampleOf(fields, id),
  })

/** A value whose form depends on other data: the handler passes it to the `read` of the reader that fits. */
export const later = (): Reader<unknown> =>
  new Reader<unknown>({ parse: value => value, empty: () => '', example: () => '1', takesAnything: true })

/** For saves: each of these fields keeps its stored value when it isn't sent. */
export const ifSent = <F extends Fields>(fields: F) =>
  Object.fromEntries(Object.entries(fields).map(([name, reader]) => [name, reader.ifSent()])) as {
    [K in keyof F]: F[K] extends Reader<infer T> ? Reader<T | undefined> : never
  }
