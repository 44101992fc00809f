/*
 * Replaces the stylesheet of the control kit's icons while modules load. The plugin recognises
 * that file by its path and returns CSS built here, in which each glyph class sets `--glyph` to an
 * SVG from the icon set. One shared rule uses that image as a mask over `currentColor`, so a glyph
 * takes the colour and size of the text around it.
 */
import { icons } from '@iconify-json/ph'
import type { Plugin } from 'vite'

/** The control kit's own glyphs, drawn with the app's icons in place of the kit's inlined font. */
const glyphs: Record<string, string> = {
  arrow: 'caret-right-bold',
  'arrow-left': 'caret-left-bold',
  clear: 'x-circle-fill',
  cross: 'x-bold',
  fail: 'x-bold',
  photo: 'image',
  'photo-fail': 'image-broken',
  search: 'magnifying-glass-bold',
  success: 'check-bold',
}

const mask = (icon: string) => {
  const body = icons.icons[icon]?.body
  if (!body) throw new Error(`no icon ${icon}`)
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">${body}</svg>`
  // Encoding turns the SVG's double quotes into %22, so they can't end the quoted `url("...")`.
  // Spaces, "=" and "/" are harmless there and return to one character each.
  return `url("data:image/svg+xml,${encodeURIComponent(svg).replaceAll('%20', ' ').replaceAll('%3D', '=').replaceAll('%2F', '/')}")`
}

const css = () =>
  '.van-icon{position:relative;display:inline-block;font-size:inherit;line-height:1}' +
  '.van-icon__image{display:block;width:1em;height:1em;object-fit:contain}' +
  '.van-icon[class*=van-icon-]::before{content:"";display:inline-block;width:1em;height:1em;vertical-align:-.125em;' +
  'background:currentColor;-webkit-mask:var(--glyph) center/contain no-repeat;mask:var(--glyph) center/contain no-repeat}' +
  Object.entries(glyphs)
    .map(([glyph, icon]) => `.van-icon-${glyph}::before{--glyph:${mask(icon)}}`)
    .join('') +
  // Ticks stand in the middle of their box.
  ':is(.van-checkbox__icon,.van-radio__icon) .van-icon.van-icon{display:grid;place-items:center}' +
  ':is(.van-checkbox__icon,.van-radio__icon) .van-icon::before{width:.8em;height:.8em}'

export const kitIcons = (): Plugin => ({
  name: 'kit-icons',
  enforce: 'pre',
  load(id) {
    return /vant\/es\/icon\/index\.css$/.test(id.split('?')[0]!) ? css() : null
  },
})
