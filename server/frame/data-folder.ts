import { existsSync, mkdirSync, mkdtempSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import Sqlite from 'libsql'
import { Database } from './database'

/** The server can't begin with the data that it finds; the message tells what can be done. */
export class UnusableData extends Error {}

const advice = '文件未作任何改动。请换回完好的备份，或用 npm start -- --fresh 清空数据，重新开始'

const codeOf = (error: unknown) => (error as { code?: unknown }).code

function openFile(file: string): Database {
  if (existsSync(file) && !statSync(file).size) throw new UnusableData(`数据文件 ${file} 是空的。${advice}`)
  try {
    const db = new Database(file)
    if (db.isWhole()) return db
  } catch (error) {
    if (codeOf(error) !== 'SQLITE_NOTADB' && codeOf(error) !== 'SQLITE_CORRUPT') throw error
  }
  // It isn't closed, because that would write to the file.
  throw new UnusableData(`数据文件 ${file} 已损坏。${advice}`)
}

/** What a server works with while it runs. */
interface Data {
  db: Database
  /** The folder of the uploaded files. */
  uploads: string
  close: () => void
}

/** Data that goes with the server. */
export function passingFolder(): Data {
  const [db, uploads] = [new Database(':memory:'), mkdtempSync(path.join(tmpdir(), 'store-assistant-'))]
  const close = () => {
    db.close()
    rmSync(uploads, { recursive: true, force: true })
  }
  return { db, uploads, close }
}

/** The files and rows that a server keeps in a folder. A fresh start forgets them, unless a server uses them. */
export function openFolder(folder: string, fresh: boolean): Data {
  const uploads = path.join(folder, 'files')
  const file = path.join(folder, 'data.db')
  mkdirSync(folder, { recursive: true })
  // Every server holds a lock on this one, which ends with its process, however that ends.
  const inUse = new Sqlite(path.join(folder, 'in-use.db'))
  try {
    if (fresh) {
      inUse.exec('BEGIN EXCLUSIVE')
      for (const old of [uploads, file, `${file}-wal`, `${file}-shm`])
        rmSync(old, { recursive: true, force: true })
      inUse.exec('COMMIT')
    }
    inUse.exec('PRAGMA busy_timeout = 3000; BEGIN; SELECT * FROM sqlite_master')
    mkdirSync(uploads, { recursive: true })
    const db = openFile(file)
    const close = () => {
      db.close()
      inUse.close()
    }
    return { db, uploads, close }
  } catch (error) {
    inUse.close()
    if (codeOf(error) !== 'SQLITE_BUSY') throw error
    throw new UnusableData(`${folder} 中的数据正在使用，未作任何改动。请先停止正在运行的应用，再清空数据`)
  }
}
