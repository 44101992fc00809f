import { refuse } from './refusal'

/** What arrived with a call, before any of it is trusted. */
export type RawInput = Record<string, unknown>

export const isRecord = (value: unknown): value is RawInput =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** How one kind of value is read. */
interface Rules<T> {
  /** Reads a value that isn't empty. `reject` takes the end of a sentence that begins with the label. */
  parse: (value: unknown, reject: (fault?: string) => never, field: string) => T
  /** What an empty value stands for; without this it is refused. */
  empty?: () => T
  /** The app sends 0 for "none" and for "any": true where 0 is no value of this kind. */
  zeroIsEmpty?: boolean
  /** A field that wasn't sent at all is left out of the input. */
  mayBeLeftOut?: boolean
  /** What the user calls the value. */
  label?: string
  /** The refusal of an empty value. */
  whenMissing?: string
  /** A value that passes, with this id wherever it holds one: tests make up calls from these. */
  example: (id: number) => unknown
  /** Calls that take a file may be large. */
  isFile?: boolean
  /** Nothing is refused here, because the handler reads the value. */
  takesAnything?: boolean
}

/** Turns one field of a call into a value of its type, or refuses the call. */
export class Reader<T> {
  constructor(readonly rules: Rules<T>) {}

  read(value: unknown, field: string): T {
    const { parse, empty, zeroIsEmpty, mayBeLeftOut, whenMissing } = this.rules
    if (value === undefined && mayBeLeftOut) return undefined as T
    const label = this.rules.label ?? `参数 ${field} `
    const reject = (fault = '不正确'): never => {
      throw refuse(label + fault, 1, { field })
    }
    const isEmpty =
      value === undefined ||
      value === null ||
      (typeof value === 'string' && !value.trim()) ||
      (zeroIsEmpty && (value === 0 || value === '0'))
    if (!isEmpty) {
      const parsed = parse(value, reject, field)
      if (empty || !Array.isArray(parsed) || parsed.length) return parsed
    }
    if (empty) return empty()
    throw refuse(whenMissing ?? `${label}不能为空`, 1, { field })
  }

  private with<R>(changes: Partial<Rules<R>>): Reader<R> {
    return new Reader({ ...this.rules, ...changes } as Rules<R>)
  }

  /** An empty value is refused, with these words. */
  required(message?: string): Reader<T> {
    return this.with({ empty: undefined, whenMissing: message })
  }

  /** An empty value gives `undefined`, which a table's `list` takes for "any". */
  optional(): Reader<T | undefined> {
    return this.with({ empty: () => undefined })
  }

  /** An empty value gives this one. */
  or<const F>(fallback: F): Reader<T | F> {
    return this.with({ empty: () => fallback })
  }

  /** For saves: a field that wasn't sent is left out and keeps its stored value; "" is still read as empty. */
  ifSent(): Reader<T | undefined> {
    return this.with({ mayBeLeftOut: true })
  }

  /** Names the value in refusals, as in "姓名不能超过20个字". */
  called(label: string): Reader<T> {
    return this.with({ label })
  }

  /** Goes on with what was read, an empty value too: converts it, or throws a refusal of its own. */
  map<R>(convert: (value: T) => R): Reader<R> {
    const { parse, empty } = this.rules
    return this.with({
      parse: (...args) => convert(parse(...args)),
      empty: empty && (() => convert(empty())),
    })
  }
}

/** The fields that a call takes; whatever else is sent is dropped. */
export type Fields = Record<string, Reader<unknown>>

type ValueOf<R> = R extends Reader<infer T> ? T : never
type OptionalNames<F> = { [K in keyof F]: undefined extends ValueOf<F[K]> ? K : never }[keyof F]
type Flat<T> = { [K in keyof T]: T[K] }

/** What the readers made of a call. Fields without a value are left out, so it can be spread over a record. */
export type Input<F> = Flat<
  { [K in Exclude<keyof F, OptionalNames<F>>]: ValueOf<F[K]> } & {
    [K in OptionalNames<F>]?: Exclude<ValueOf<F[K]>, undefined>
  }
>

export function readFields<F extends Fields>(fields: F, raw: RawInput, prefix = ''): Input<F> {
  const input: RawInput = {}
  for (const [name, reader] of Object.entries(fields)) {
    const value = reader.read(Object.hasOwn(raw, name) ? raw[name] : undefined, prefix + name)
    if (value !== undefined) input[name] = value
  }
  return input as Input<F>
}

/** Input that passes these readers, with this id wherever one is asked for. */
export const exampleOf = (fields: Fields, id: number): RawInput =>
  Object.fromEntries(Object.entries(fields).map(([name, { rules }]) => [name, rules.example(id)]))
