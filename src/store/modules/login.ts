/*
 * Signs users in and out and keeps their record in three places that have to agree: the token, the
 * stored JSON copy and the reactive `loginData`. Login and registration both end in setLoginData,
 * and clearLoginData undoes all three. getUserDetail later refreshes the user inside that record,
 * provided the session is still the same. The company detail, the industries and the industry
 * picked are shared between pages through plain mutations.
 */
import { reactive } from 'vue'
import { miniProgramCode } from '@/platform/outside-sign-in'
import { getStorageSync, removeStorageSync, setStorageSync } from '@/platform/storage'
import { settings } from '@/settings'
import { forgetToken, keepToken } from '@/utils/sign-in-token'
import { entry, get, post, type Payload } from '../call'
import type {
  CompanyRecord,
  Industry,
  IndustryPick,
  SignedInUser,
  SignInRecord,
  StaffDetail,
} from '../records/account'

/** The sign-in record while nobody is signed in: pages that are still on screen read it. */
export const nobody = () => ({ user: { company: {} } }) as SignInRecord

const state = reactive({
  /** The empty text after sign-out. */
  loginData: nobody() as SignInRecord | '',
  companyDetail: {} as Partial<CompanyRecord>,
  industryList: [] as Industry[],
  industryTemp: undefined as IndustryPick | undefined,
})

const mutations = {
  // The state changes last, so that whatever reacts to the new `loginData` finds the token and the
  // stored copy already in place.
  setLoginData(record: SignInRecord) {
    keepToken(record.token)
    setStorageSync('loginData', JSON.stringify(record))
    state.loginData = record
  },
  // Leaves the empty text instead of a nobody() record, because getUserDetail recognises a
  // sign-out during its request by exactly that value.
  clearLoginData() {
    forgetToken()
    removeStorageSync('loginData')
    state.loginData = ''
  },
  setIndustryList(list: Industry[]) {
    state.industryList = list
  },
  setIndustryTemp(pick: IndustryPick) {
    state.industryTemp = pick
  },
  clearIndustryTemp() {
    state.industryTemp = undefined
  },
  setCompanyDetail(company: Partial<CompanyRecord>) {
    state.companyDetail = company
  },
}

const readUser = get<StaffDetail>('/account/user/index/details').send('id')
const signIn = post<SignInRecord>('/account/user/auth/login', { isQueue: true }).send(
  'type',
  'code',
  'account',
  'password',
  'verifyCode',
  'iv',
  'encryptedData',
  'referrerUuid',
  'smsCodeKey',
  'appId',
)
const registerCompany = entry<SignInRecord>('/account/company/index/register', '能否用短信验证码登录').send(
  'mobile',
  'name',
  'type',
  'staffSize',
  'verifyCode',
  'provinceId',
  'cityId',
  'areaId',
  'smsCodeKey',
  'industryId',
  'inviteCode',
)
const listIndustries = get<Industry[]>('/account/company/index/industryList').send()

/** Ways to sign in besides the mobile number (1), and under which name the app is known there. */
const signInWays: Record<number, { appId: string }> = {
  10: { appId: settings.wechatMiniAppId },
  12: { appId: settings.wechatAppId },
  14: { appId: settings.appleServiceId },
}

/**
 * Taken from the built call, so that the payload of login follows the fields listed there.
 */
type SignInPayload = Parameters<typeof signIn>[0]

const actions = {
  async getUserDetail(payload: Payload<'id'> = {}) {
    // Read before the request goes out, since it is compared with the token found once the reply
    // is in.
    const token = getStorageSync('token')
    const reply = await readUser(payload)
    // Who has signed out or switched company meanwhile must not get the former user back.
    const sameUser = state.loginData !== '' && getStorageSync('token') === token
    // With an `id` the reply may describe somebody else, so it is only returned and never merged
    // into the signed-in user. The last test also rules out the empty text for the type checker.
    if (reply?.code === 0 && !payload.id && sameUser && state.loginData) {
      // The detail of a person need not name his company.
      state.loginData.user = { ...state.loginData.user, ...(reply.data as SignedInUser) }
      // The merge changes only `user`, so the token needn't be kept again, but without this line
      // the stored copy would still hold the old details.
      setStorageSync('loginData', JSON.stringify(state.loginData))
    }
    return reply
  },
  getVerifyCode: post<{ sms_code_key: string }>('/framework/sms/index/sendCode', {
    defaults: { appId: 4 },
  }).send('phone', 'scene', 'captchaKey', 'captchaCode', 'appId'),
  getImgCode: post<{ captcha_key: string; captcha_image_content: string }>(
    '/framework/sms/captchas/captcha',
    { acts: false },
  ).send(),
  // A successful registration answers with a sign-in record, so the new user is signed in without
  // a separate login.
  async register(...payload: Parameters<typeof registerCompany>) {
    const reply = await registerCompany(...payload)
    if (reply?.code === 0) mutations.setLoginData(reply.data)
    return reply
  },
  // The payload is copied on entry, because `code` and `appId` are written to it below and the
  // caller's object must stay as it was.
  async login({ ...payload }: SignInPayload = {}) {
    const type = Number(payload.type)
    // Only this type fetches its code here, replacing one that was passed in; the other types have
    // to bring theirs.
    if (type === 10) payload.code = (await actions.getWxLoginCode()).code
    // Set for every type, so an `appId` from the caller doesn't get through. Type 1 or a missing
    // type has no entry in the table and yields undefined.
    payload.appId = signInWays[type]?.appId
    const reply = await signIn(payload)
    if (reply?.code === 0) mutations.setLoginData(reply.data)
    return reply
  },
  getWxLoginCode: miniProgramCode,
  // The code is good for one change only, so that a second try has to be known.
  forgotPassword: entry('/account/user/index/forgotPassword', '能否用新密码登录').send(
    'phone',
    'verifyCode',
    'password',
    'smsCodeKey',
  ),
  setPassWord: post('/account/user/index/setPassword').send('password'),
  bindPhone: post('/account/user/index/bindPhone').send('phone', 'verifyCode', 'password', 'smsCodeKey'),
  // A failed reply leaves the former list in place, and the caller still gets the reply to judge.
  async getIndustryList() {
    const reply = await listIndustries()
    if (reply?.code === 0) mutations.setIndustryList(reply.data)
    return reply
  },
  getAuthBinding: get<{ open_id: string }>('/account/user/index/getAuthBinding').send('appId', 'type'),
  authBinding: post<{ open_id: string }>('/account/user/index/authBinding').send('appId', 'type', 'code'),
  unbindAuth: post('/account/user/index/unbindAuth').send('openId'),
  getAppUpdate: get('/framework/appUpdate/index/detail').send('urlType', 'company'),
}

export default { state, mutations, actions }
