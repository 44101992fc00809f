/*
 * Draws the square SVG pictures of the app's features. A key leads to an icon and a hue, the hue
 * to the two colours of a gradient, and the geometry is worked out from the side and the angle.
 * The result is one string of markup with the icon set in the middle; an unknown key gives
 * `undefined`, which the router answers as not found.
 */
import { icon } from './icons'

/**
 * The first colour begins the gradient near the top, the second ends it near the bottom.
 */
const hues = {
  blue: ['#3fa4ff', '#1681ee'],
  indigo: ['#7383f7', '#4f5fe3'],
  violet: ['#a07bf5', '#7c4fe6'],
  rose: ['#f5739a', '#e0447a'],
  coral: ['#ff8562', '#ec5a35'],
  amber: ['#f5a02c', '#d97706'],
  green: ['#35b985', '#129463'],
  teal: ['#22b3b3', '#0b8f95'],
  slate: ['#8391ad', '#5e6e8c'],
} as const

/**
 * The keys are the file names in `/tiles/<key>.svg`, so renaming one breaks the addresses that use
 * it. A hue is checked by the type, but an icon name is plain text; `-fill` is added to it when it
 * is drawn.
 */
const tiles: Record<string, readonly [icon: string, hue: keyof typeof hues]> = {
  cleanbuild: ['buildings', 'teal'],
  clue: ['user-plus', 'blue'],
  customer: ['users', 'coral'],
  contract: ['file-text', 'indigo'],
  money_back: ['currency-cny', 'green'],
  examine: ['stamp', 'violet'],
  target_manage: ['target', 'rose'],
  workon: ['calendar-check', 'teal'],
  product: ['package', 'amber'],
  purchase: ['shopping-cart', 'coral'],
  task_integral: ['trophy', 'amber'],
  referral_officer: ['megaphone', 'rose'],
  cooperative_partner: ['handshake', 'green'],
  dealer: ['storefront', 'indigo'],
  common: ['squares-four', 'slate'],
  supply_order: ['truck', 'blue'],
  recharge: ['coins', 'amber'],
  deposit_manage: ['vault', 'violet'],
  follow_up: ['chat-circle-dots', 'indigo'],
  conversion: ['user-switch', 'coral'],
  grab: ['hand-grabbing', 'amber'],
  activation: ['lightning', 'violet'],
  stage: ['flag', 'blue'],
  delivery: ['seal-check', 'teal'],
}

const SIDE = 46
/**
 * Counted as in CSS, clockwise from straight up: 160 degrees points down and a little to the
 * right.
 */
const ANGLE = (160 * Math.PI) / 180

/** The picture of a feature of the app: a white icon on a coloured square. */
export function tile(key: string): string | undefined {
  // `hasOwn` keeps a key such as `constructor` from finding what every object inherits.
  const found = Object.hasOwn(tiles, key) ? tiles[key] : undefined
  if (!found) return undefined
  const [name, hue] = found
  const [from, to] = hues[hue]
  // A gradient at an angle begins and ends where its corners get the pure colours.
  const [x, y] = [Math.sin(ANGLE), -Math.cos(ANGLE)]
  // Half the length of the gradient line: 46 × (0.342 + 0.940) / 2 ≈ 29.48. The line then runs
  // from (12.92, -4.70) to (33.08, 50.70), so both ends lie outside the square.
  const reach = (SIDE * (Math.abs(x) + Math.abs(y))) / 2
  const at = (sign: number) => [x, y].map(part => (SIDE / 2 + sign * part * reach).toFixed(2))
  const [x1, y1] = at(-1)
  const [x2, y2] = at(1)
  // The icon's grid of 256 units is shrunk to 58% of the side, 26.68, and `edge` leaves 9.66 on
  // either side, which together make 46. Change both shares together, or the icon is no longer
  // centred.
  const scale = (SIDE * 0.58) / 256
  const edge = (SIDE * 0.42) / 2
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${SIDE}" height="${SIDE}" viewBox="0 0 ${SIDE} ${SIDE}">` +
    `<linearGradient id="g" gradientUnits="userSpaceOnUse" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">` +
    `<stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>` +
    `<rect width="${SIDE}" height="${SIDE}" rx="${SIDE * 0.3}" fill="url(#g)"/>` +
    `<g transform="translate(${edge} ${edge}) scale(${scale})" color="#fff">${icon(`${name}-fill`)}</g></svg>`
  )
}
