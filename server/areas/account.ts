/*
 * Registers the routes for signing in, for passwords and phone numbers, for binding outside
 * accounts and for switching company. The field readers shape the input before a handler runs, and
 * a handler ends a request it won't serve by throwing what refuse builds. The captcha, the code,
 * the login and the forgotten password are open to callers without a session; the other routes
 * need a member. People and bindings are the shared state: a login by outside account goes from
 * binding to person, and the binding routes keep those records. Proofs are checked before the
 * writes that depend on them.
 */
import type { SignInRecord } from '../../src/store/records/account'
import { refuse, type Api } from '../frame/api'
import { codeRequestFields, proofFields } from '../frame/proofs'
import * as read from '../frame/read'
import { checkFree, hashed, isPassword, openCompanies, signIn, signOut } from '../frame/sign-in'
import { bindings } from '../model/accounts'
import { people, type Person } from '../model/organisation'

const byPhone = 1
const outsideTypes = [10, 12, 14] as const

/** Nobody outside is asked here: a code stands for the same outside account every time. */
const openId = (type: number, code: string) => `local-${type}-${code}`

const phone = read.mobile().required('请输入手机号')
const password = read.text(64).called('密码')
const outsideCode = read.text(256)

/**
 * Both kinds of login share these fields, so a field of the other kind may be empty here; the
 * handler picks what it needs by type.
 */
const signInFields = {
  type: read.oneOf([byPhone, ...outsideTypes]).or(byPhone),
  account: read.text(20).called('手机号'),
  password,
  code: outsideCode,
  ...proofFields,
}

function newPassword(wanted: string): string {
  // The two lookaheads demand a letter and a digit, the rest limits the characters and the length.
  // So abcd1234 passes, while abcdefgh lacks a digit and abcd_1234 has a character outside the
  // class.
  if (!/^(?=.*[a-zA-Z])(?=.*\d)[a-zA-Z\d]{8,16}$/.test(wanted))
    throw refuse('密码为8～16个字符，且包括字母和数字')
  return hashed(wanted)
}

export default (api: Api): void => {
  api.open.post('/framework/sms/captchas/captcha', {}, (_, { proofs }) => proofs.captcha())
  api.open.post('/framework/sms/index/sendCode', codeRequestFields, (input, { proofs }) => proofs.send(input))

  api.open.post('/account/user/auth/login', signInFields, (input, { db, link, proofs }): SignInRecord => {
    const { type, account, password, code } = input
    let user: Person | undefined
    if (type === byPhone) {
      user = people(db).find({ phone: account })
      // A verification code takes the place of the password, which is then not looked at. Without
      // a code, an unknown number and a wrong password get the same answer, so it doesn't tell
      // which was wrong.
      if (input.verify_code) proofs.check(input, account, 'code_login')
      else if (!user || !isPassword(password, user.password)) throw refuse('手机号或密码不正确')
    } else {
      // The code is turned into the same text that authBinding stored: type 10 with code abc looks
      // for local-10-abc.
      const binding = bindings(db).find({ type, open_id: openId(type, code) })
      if (!binding) throw refuse('该账号还没有绑定，请先用手机号登录，再在个人信息中绑定')
      user = people(db).get(binding.user_id)
    }
    // Reached without a person when a code was checked for an unregistered number, or when a
    // binding's person isn't found.
    if (!user) throw refuse('该手机号还没有注册')
    return signIn(db, user, link)
  })

  api.open.post(
    '/account/user/index/forgotPassword',
    { phone, password, ...proofFields },
    (input, { db, proofs }) => {
      // A password of the wrong form is refused before the proof is looked at.
      const password = newPassword(input.password)
      // The proof comes before the lookup, so only who passes it learns whether the number is
      // registered.
      proofs.check(input, input.phone, 'code_change')
      const user = people(db).find({ phone: input.phone })
      if (!user) throw refuse('该手机号还没有注册')
      people(db).update(user.id, { password })
      signOut(db, { user_id: user.id })
    },
  )

  api.post('/account/user/index/setPassword', 'any member', { password }, ({ password }, { db, user }) => {
    // This route asks for no old password, so it must stay closed once one is stored;
    // updatePassword is the way from then on.
    if (user.password) throw refuse('您已设置过密码，请在设置中修改')
    people(db).update(user.id, { password: newPassword(password) })
  })

  api.post(
    '/account/user/index/updatePassword',
    'any member',
    { old_password: password, password },
    (input, call) => {
      const { db, user, token } = call
      if (!isPassword(input.old_password, user.password)) throw refuse('原密码不正确')
      people(db).update(user.id, { password: newPassword(input.password) })
      signOut(db, { user_id: user.id }, token)
    },
  )

  api.post(
    '/account/user/index/bindPhone',
    'any member',
    { phone, password, ...proofFields },
    (input, call) => {
      const { db, user, proofs } = call
      if (user.password) throw refuse('您已绑定过手机号，请在个人信息中修改')
      const password = newPassword(input.password)
      // A member may confirm the number he already has; it is taken by himself, so the check is
      // left out for it.
      if (input.phone !== user.phone) checkFree(db, input.phone)
      proofs.check(input, input.phone, 'code_change')
      people(db).update(user.id, { phone: input.phone, password })
    },
  )

  api.post(
    '/account/user/index/updatePhone',
    'any member',
    { phone, ...proofFields },
    (input, { db, user, proofs }) => {
      checkFree(db, input.phone)
      proofs.check(input, input.phone, 'code_change')
      people(db).update(user.id, { phone: input.phone })
    },
  )

  const type = read.oneOf(outsideTypes)
  api.get('/account/user/index/getAuthBinding', 'any member', { type }, ({ type }, { db, user }) => ({
    open_id: bindings(db).find({ type, user_id: user.id })?.open_id ?? '',
  }))

  const bindingFields = { type, code: outsideCode.required('授权信息不正确') }
  api.post('/account/user/index/authBinding', 'any member', bindingFields, ({ type, code }, { db, user }) => {
    const open_id = openId(type, code)
    const known = bindings(db).find({ type, open_id })
    if (known && known.user_id !== user.id) throw refuse('该账号已绑定其他用户')
    // A person has one binding for each type, so the former one goes before the new one is
    // inserted. Binding the same code again replaces the record with an equal one.
    for (const old of bindings(db).list({ type, user_id: user.id })) bindings(db).remove(old.id)
    bindings(db).insert({ type, open_id, user_id: user.id })
    return { open_id }
  })

  api.post(
    '/account/user/index/unbindAuth',
    'any member',
    { open_id: read.text(300) },
    ({ open_id }, { db, user }) => {
      // Searching with the user's own id keeps a member from removing the binding of somebody
      // else. The type needn't be sent, as open_id contains it.
      const binding = bindings(db).find({ open_id, user_id: user.id })
      if (!binding) throw refuse('该账号没有绑定')
      bindings(db).remove(binding.id)
    },
  )

  api.get('/account/company/index/switchList', 'any member', {}, (_, { db, user, link }) =>
    openCompanies(db, user.id).map(({ id, name, logo_path }) => ({ id, name, logo_url: link(logo_path) })),
  )

  api.post('/account/company/index/switch', 'any member', { company_id: read.id() }, (input, call) => {
    const { db, user, link, token } = call
    if (!openCompanies(db, user.id).some(({ id }) => id === input.company_id)) throw refuse('您不在该企业中')
    // The membership check stands before this, so a refused switch leaves the present session
    // alone. The new session is then opened for the chosen company.
    signOut(db, { token })
    return signIn(db, user, link, input.company_id)
  })
}
