// Lists the pages of the route table that aren't built yet.
import { existsSync } from 'node:fs'
import { routeTable } from '../src/page-config'

const pages = [...routeTable.keys()].map(path => `src${path}.vue`)
const missing = pages.filter(file => !existsSync(new URL(`../${file}`, import.meta.url)))
console.log(missing.join('\n'))
console.log(`\n${pages.length - missing.length} of ${pages.length} pages are built`)
