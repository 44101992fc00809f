import { entry, get, post, type Payload } from '../call'
import type { CompanyRecord, SignInRecord } from '../records/account'
import login from './login'

const switchTo = post<SignInRecord>('/account/company/index/switch').send('companyId')

const actions = {
  // A second try names a password that is no longer the present one, so it has to be known.
  updatePassword: entry('/account/user/index/updatePassword', '能否用新密码登录').send(
    'oldPassword',
    'password',
  ),
  getSwitchList: get<Pick<CompanyRecord, 'id' | 'name' | 'logo_url'>[]>(
    '/account/company/index/switchList',
  ).send(),
  /** Answers only when the user is now signed in to the other company. */
  async switchCompany(payload: Payload<'companyId'> = {}) {
    const reply = await switchTo(payload)
    if (reply?.code !== 0) return undefined
    login.mutations.setLoginData(reply.data)
    return reply
  },
  bindUmengDevice: post('/framework/push/appPush/bindDevice').send('deviceToken', 'appType', 'type'),
}

export default { state: {}, mutations: {}, actions }
