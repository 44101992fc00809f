import { fileAt, keepFile } from './files'

// Copies of files that outlive a restart, which their addresses don't. Storage is too small for photos.

const TABLE = 'copies'

const outcome = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

async function withTable<T>(mode: IDBTransactionMode, act: (table: IDBObjectStore) => IDBRequest<T>) {
  const opening = indexedDB.open('saved-files')
  opening.onupgradeneeded = () => opening.result.createObjectStore(TABLE)
  const database = await outcome(opening)
  const transaction = database.transaction(TABLE, mode)
  const request = act(transaction.objectStore(TABLE))
  // A full phone fails the transaction, not the request.
  return new Promise<T>((resolve, reject) => {
    transaction.oncomplete = () => resolve(request.result)
    transaction.onabort = () => reject(transaction.error)
  }).finally(() => database.close())
}

/** Keeps copies of the files at these addresses, in place of those that were under the key. */
export async function saveFiles(key: string, paths: readonly string[]): Promise<void> {
  const copies = new Map(await Promise.all(paths.map(async path => [path, await fileAt(path)] as const)))
  await withTable('readwrite', table => table.put(copies, key))
}

/** Removes the copies under all keys. */
export async function clearSavedFiles(): Promise<void> {
  // A browser without the database has never kept any.
  if (globalThis.indexedDB) await withTable('readwrite', table => table.clear())
}

/** New addresses for files that were saved from these; what has no copy is left out. */
export async function restoreFiles(key: string, paths: readonly string[]): Promise<string[]> {
  const copies = await withTable<Map<string, File> | undefined>('readonly', table => table.get(key))
  return paths.flatMap(path => copies?.get(path) ?? []).map(file => keepFile(file).path)
}
