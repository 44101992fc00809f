import type { SignInRecord } from '../../src/store/records/account'
import { refuse, type Api } from '../frame/api'
import { num, text } from '../frame/params'
import { isPassword, openCompanies, signIn, signOut } from '../frame/sign-in'
import { memberOf, menuFor, people, personRecord } from '../organisation'

export default (api: Api): void => {
  api.open.post('/framework/sms/captchas/captcha', (_, { proofs }) => proofs.captcha())
  api.open.post('/framework/sms/index/sendCode', (params, { proofs }) => proofs.send(params))

  api.open.post('/account/user/auth/login', (params, { db, link, proofs }): SignInRecord => {
    const phone = text(params.account)
    const user = people(db).find({ phone })
    if (params.verify_code) proofs.check(params, phone, 'code_login')
    else if (!user || !isPassword(text(params.password), user.password)) throw refuse('手机号或密码不正确')
    if (!user) throw refuse('该手机号还没有注册')
    return signIn(db, user, link)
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

  api.get('/account/user/index/details', ({ id }, { db, company, member, link }) => {
    const person = id ? memberOf(db, company.id, num(id)) : member
    if (!person) throw refuse('该员工不存在')
    return personRecord(db, person, link)
  })
  api.get('/account/user/role/getUserMenuList', (_, { db, member }) => menuFor(db, member))
}
