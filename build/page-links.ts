import type { Plugin } from 'vite'

/** Lets every page tell which pages it leads to, so that their code can be fetched before it is asked for. */
export const pageLinks = (): Plugin => ({
  name: 'page-links',
  enforce: 'pre',
  transform(source, id) {
    if (!/\/src\/(pages|sub-packages\/[\w-]+\/pages?)\/.*\.vue$/.test(id)) return null
    const links = new Set(
      [...source.matchAll(/['"`](\/(?:pages|sub-packages)\/[\w/-]+)/g)].map(([, path]) => path),
    )
    if (!links.size || /<script (?!setup)/.test(source)) return null
    const code = `${source}\n<script lang="ts">export const links = ${JSON.stringify([...links])}</script>\n`
    return { code, map: null }
  },
})
