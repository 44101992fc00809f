import { readdirSync } from 'node:fs'
import path from 'node:path'
import type { Plugin } from 'vite'
import { standsAlone, pathOfPage } from './units.ts'

/**
 * Lets every page tell which pages it leads to, so that their code can be fetched before it is asked for: the everyday
 * pages of its folder, those whose paths it holds, and the rest of its folder. A page that calls `prepareLinks` sees to
 * that itself.
 */
export const pageLinks = (): Plugin => ({
  name: 'page-links',
  enforce: 'pre',
  transform(source, id) {
    if (!pathOfPage(id) || /<script (?!setup)|prepareLinks/.test(source)) return null
    const folder = path.posix.dirname(id)
    const neighbours = readdirSync(folder)
      .map(name => `${folder}/${name}`)
      .filter(file => file !== id && pathOfPage(file))
    const named = [...source.matchAll(/['"`](\/(?:pages|sub-packages)\/[\w/-]+)/g)].map(([, path]) => path)
    // The rest of a folder comes together, so one of them stands for all.
    const rest = neighbours.filter(file => !standsAlone(file)).slice(0, 1)
    const links = new Set([
      ...neighbours.filter(standsAlone).map(pathOfPage),
      ...named,
      ...rest.map(pathOfPage),
    ])
    if (!links.size) return null
    const code = `${source}\n<script lang="ts">export const links = ${JSON.stringify([...links])}</script>\n`
    return { code, map: null }
  },
})
