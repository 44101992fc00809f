/*
 * Draws digits as an SVG in a data address that an image can use as its source. Each digit becomes
 * an icon with a random height and tilt, on top of five random curves, so the same digits give a
 * different picture each time.
 */
import { icon } from './icons'

const names = ['zero', 'one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine']
const inks = ['#1681ee', '#4f5fe3', '#0b8f95', '#ec5a35']
const between = (low: number, high: number) => Math.round((low + Math.random() * (high - low)) * 100) / 100

/** The digits as a picture that people can read; the markup holds shapes, not the digits. */
export function drawCaptcha(digits: string): string {
  const shapes = [...digits].map((digit, place) => {
    // Digits start 27 apart, at 6, 33, 60 and 87; a fifth would start at 114 of the 120 that the
    // picture is wide.
    const turn = `translate(${6 + place * 27} ${between(2, 8)}) rotate(${between(-16, 16)} 16 16)`
    return `<g transform="${turn} scale(.125)" color="${inks[place % inks.length]}">${icon(`number-${names[Number(digit)]}-bold`)}</g>`
  })
  const lines = Array.from(
    { length: 5 },
    () =>
      `<path d="M0 ${between(4, 36)}Q60 ${between(0, 40)} 120 ${between(4, 36)}" fill="none" stroke="#9fa6b5" stroke-width="${between(0.6, 1.4)}"/>`,
  )
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="40" viewBox="0 0 120 40"><rect width="120" height="40" fill="#f5f7fa"/>${lines.join('')}${shapes.join('')}</svg>`
  return `data:image/svg+xml;base64,${Buffer.from(picture).toString('base64')}`
}
