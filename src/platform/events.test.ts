/*
 * Checks that listeners are called by name in the order they subscribed, and that one which ends
 * itself during a message doesn't cost the next its turn.
 */
import { expect, test } from 'vitest'
import { emit, off, on, once } from './events'

test('a message reaches everybody who listens for its name, also when one of them stops listening', () => {
  const heard: string[] = []
  once('partner', (name: string) => heard.push(`once ${name}`))
  on('partner', (name: string) => heard.push(`always ${name}`))
  on('client', () => heard.push('client'))
  emit('partner', '张')
  emit('partner', '李')
  off('partner')
  emit('partner', '王')
  expect(heard).toEqual(['once 张', 'always 张', 'always 李'])
})

test('who listens for the next message only can stop before it comes', () => {
  const heard: string[] = []
  const listener = (name: string) => heard.push(name)
  once('partner', listener)
  // The same function must be passed again, since a listener is found by identity.
  off('partner', listener)
  emit('partner', '张')
  expect(heard).toEqual([])
})
