/** A handler that returns one of these answers with the file in place of the usual reply. */
export class Download {
  constructor(
    readonly name: string,
    readonly type: string,
    readonly content: string | Uint8Array<ArrayBuffer>,
  ) {}

  get headers(): Record<string, string> {
    const name = encodeURIComponent(this.name.replace(/[\\/:*?"<>|'()]/g, '_'))
    return {
      'Content-Type': this.type,
      'Content-Disposition': `attachment; filename*=UTF-8''${name}`,
      'Cache-Control': 'no-store',
    }
  }
}

type Cell = string | number | null | undefined

function csvCell(cell: Cell): string {
  const text = String(cell ?? '')
  // Spreadsheet programs run a cell that begins like a formula; an apostrophe makes it text.
  const safe = /^\s*[=+\-@]|^[\t\r]/.test(text) && !/^-?\d+(\.\d+)?$/.test(text) ? `'${text}` : text
  return `"${safe.replaceAll('"', '""')}"`
}

/** A table that spreadsheet programs open; each column is its heading and what it shows of a row. */
export function spreadsheet<T>(
  title: string,
  rows: readonly T[],
  columns: Record<string, (row: T) => Cell>,
): Download {
  const cells = Object.values(columns)
  const lines = [Object.keys(columns), ...rows.map(row => cells.map(cell => cell(row)))]
  const table = lines.map(line => `${line.map(csvCell).join(',')}\r\n`).join('')
  // Without the byte order mark they take the file for one in the system's code page.
  return new Download(`${title}.csv`, 'text/csv; charset=utf-8', `\uFEFF${table}`)
}
