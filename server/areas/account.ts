import type { SignInRecord } from '../../src/store/records/account'
import { refuse, type Api } from '../frame/api'
import { num, text } from '../frame/params'
import { checkFree, hashed, isPassword, openCompanies, signIn, signOut } from '../frame/sign-in'
import { bindings } from '../model/accounts'
import { people, type Person } from '../model/organisation'

/** Nobody outside is asked here: a code stands for the same outside account every time. */
const openId = (type: unknown, code: unknown) => `local-${num(type)}-${text(code)}`

function newPassword(password: unknown): string {
  const wanted = typeof password === 'string' ? password : ''
  if (!/^(?=.*[a-zA-Z])(?=.*\d)[a-zA-Z\d]{8,16}$/.test(wanted))
    throw refuse('密码为8～16个字符，且包括字母和数字')
  return hashed(wanted)
}

export default (api: Api): void => {
  api.open.post('/framework/sms/captchas/captcha', (_, { proofs }) => proofs.captcha())
  api.open.post('/framework/sms/index/sendCode', (params, { proofs }) => proofs.send(params))

  api.open.post('/account/user/auth/login', (params, { db, link, proofs }): SignInRecord => {
    const type = num(params.type) || 1
    const phone = text(params.account)
    let user: Person | undefined
    if (type !== 1) {
      const binding = text(params.code) && bindings(db).find({ type, open_id: openId(type, params.code) })
      if (!binding) throw refuse('该账号还没有绑定，请先用手机号登录，再在个人信息中绑定')
      user = people(db).get(binding.user_id)
    } else {
      user = people(db).find({ phone })
      if (text(params.verify_code)) proofs.check(params, phone, 'code_login')
      else if (!user || !isPassword(text(params.password), user.password)) throw refuse('手机号或密码不正确')
    }
    if (!user) throw refuse('该手机号还没有注册')
    return signIn(db, user, link)
  })

  api.open.post('/account/user/index/forgotPassword', (params, { db, proofs }) => {
    const phone = text(params.phone)
    const password = newPassword(params.password)
    proofs.check(params, phone, 'code_change')
    const user = people(db).find({ phone })
    if (!user) throw refuse('该手机号还没有注册')
    people(db).update(user.id, { password })
    signOut(db, { user_id: user.id })
  })

  api.post('/account/user/index/setPassword', ({ password }, { db, user }) => {
    if (user.password) throw refuse('您已设置过密码，请在设置中修改')
    people(db).update(user.id, { password: newPassword(password) })
  })

  api.post('/account/user/index/updatePassword', (params, { db, user, token }) => {
    if (!isPassword(text(params.old_password), user.password)) throw refuse('原密码不正确')
    people(db).update(user.id, { password: newPassword(params.password) })
    signOut(db, { user_id: user.id }, token)
  })

  api.post('/account/user/index/bindPhone', (params, { db, user, proofs }) => {
    const phone = text(params.phone)
    if (user.password) throw refuse('您已绑定过手机号，请在个人信息中修改')
    const password = newPassword(params.password)
    if (phone !== user.phone) checkFree(db, phone)
    proofs.check(params, phone, 'code_change')
    people(db).update(user.id, { phone, password })
  })

  api.post('/account/user/index/updatePhone', (params, { db, user, proofs }) => {
    const phone = text(params.phone)
    checkFree(db, phone)
    proofs.check(params, phone, 'code_change')
    people(db).update(user.id, { phone })
  })

  api.get('/account/user/index/getAuthBinding', ({ type }, { db, user }) => ({
    open_id: bindings(db).find({ type: num(type), user_id: user.id })?.open_id ?? '',
  }))
  api.post('/account/user/index/authBinding', ({ type, code }, { db, user }) => {
    const binding = { type: num(type), open_id: openId(type, code) }
    if (!text(code) || ![10, 12, 14].includes(binding.type)) throw refuse('授权信息不正确')
    const known = bindings(db).find(binding)
    if (known && known.user_id !== user.id) throw refuse('该账号已绑定其他用户')
    for (const old of bindings(db).list({ type: binding.type, user_id: user.id })) bindings(db).remove(old.id)
    bindings(db).insert({ ...binding, user_id: user.id })
    return { open_id: binding.open_id }
  })
  api.post('/account/user/index/unbindAuth', ({ open_id }, { db, user }) => {
    const binding = bindings(db).find({ open_id: text(open_id), user_id: user.id })
    if (!binding) throw refuse('该账号没有绑定')
    bindings(db).remove(binding.id)
  })

  api.get('/account/company/index/switchList', (_, { db, user, link }) =>
    openCompanies(db, user.id).map(({ id, name, logo_path }) => ({ id, name, logo_url: link(logo_path) })),
  )
  api.post('/account/company/index/switch', ({ company_id }, { db, user, link, token }): SignInRecord => {
    const id = num(company_id)
    if (!openCompanies(db, user.id).some(open => open.id === id)) throw refuse('您不在该企业中')
    signOut(db, { token })
    return signIn(db, user, link, id)
  })
}
