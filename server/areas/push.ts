/*
 * Keeps a user's push settings: whether messages are pushed at all, and which devices belong to
 * him.
 */
import type { Api } from '../frame/api'
import * as read from '../frame/read'
import { devices } from '../model/accounts'
import { people } from '../model/organisation'

const deviceFields = {
  device_token: read.text(256).required(),
  app_type: read.whole(1, 99).or(0),
  type: read.oneOf([1, 2]).or(0),
}

export default (api: Api): void => {
  // Stored the other way round, as push_off: 1 means on, 2 means off.
  api.get('/framework/push/appPush/getSetting', 'any member', {}, (_, { user }) => ({
    is_open: user.push_off ? 2 : 1,
  }))

  api.post(
    '/framework/push/appPush/updateSetting',
    'any member',
    { is_open: read.oneOf([1, 2]) },
    (input, { db, user }) => people(db).update(user.id, { push_off: input.is_open === 2 }),
  )

  api.post('/framework/push/appPush/bindDevice', 'any member', deviceFields, (device, { db, user }) => {
    // A token has one row at most, so a device belongs to the user who bound it last.
    for (const { id } of devices(db).list({ device_token: device.device_token })) devices(db).remove(id)
    devices(db).insert({ ...device, user_id: user.id })
  })
}
