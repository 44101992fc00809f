import type { Api } from '../frame/api'
import { num, text } from '../frame/params'
import { devices } from '../model/accounts'
import { people } from '../model/organisation'

export default (api: Api): void => {
  api.get('/framework/push/appPush/getSetting', (_, { user }) => ({ is_open: user.push_off ? 2 : 1 }))
  api.post('/framework/push/appPush/updateSetting', ({ is_open }, { db, user }) =>
    people(db).update(user.id, { push_off: num(is_open) !== 1 }),
  )
  api.post('/framework/push/appPush/bindDevice', (params, { db, user }) => {
    const device_token = text(params.device_token)
    for (const { id } of devices(db).list({ device_token })) devices(db).remove(id)
    devices(db).insert({
      user_id: user.id,
      device_token,
      app_type: num(params.app_type),
      type: num(params.type),
    })
  })
}
