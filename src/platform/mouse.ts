import { ignoreRelease } from './long-press'

// For a computer without a touch screen: a mouse that drags what is swiped or turned passes for a finger.

const DRAGGED = '.c-pager, .van-swipe, .van-swipe-cell, .van-picker'
const TREMBLE = 10

let held: Element | undefined
let start = { x: 0, y: 0 }
let isDragged = false

function pass(type: string, { clientX, clientY }: MouseEvent): void {
  if (!held) return
  const touch = { identifier: 0, target: held, clientX, clientY }
  const touches = type === 'touchend' ? [] : [touch]
  const event = new Event(type, { bubbles: true, cancelable: true })
  held.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [touch] }))
}

addEventListener('mousedown', event => {
  const target = event.target as Element
  if (event.button || !target.closest(DRAGGED) || target.closest('input, textarea')) return
  // Else the browser drags the picture, or marks the text.
  event.preventDefault()
  held = target
  start = event
  pass('touchstart', event)
})
addEventListener('mousemove', event => {
  // A hand never holds the mouse quite still: the kit would take a click that moves a little for a drag.
  isDragged ||= !!held && Math.hypot(event.x - start.x, event.y - start.y) > TREMBLE
  if (isDragged) pass('touchmove', event)
})
addEventListener('mouseup', event => {
  if (isDragged) ignoreRelease()
  pass('touchend', event)
  held = undefined
  isDragged = false
})
