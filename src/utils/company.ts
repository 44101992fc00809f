import { showToast } from '@/platform/feedback'
import { reLaunch, renewPagesBelow } from '@/platform/pages'
import { shellPages } from '@/platform/pages/shell'
import { entryPagePath } from '@/page-config'
import { commit, dispatch, signedIn } from '@/store'
import { appValues } from './app'
import { retryWhenFree } from './retry-when-free'
import { buildMenu } from './menu'
import { clearStorageBut } from './storage'

/** Forgets what the phone keeps for the former company, once the user is signed in to another one. */
export function enterCompany(): void {
  clearStorageBut('token', 'loginData', 'regionAddress')
  commit('setCompanyDetail', {})
  appValues.targetChartUpdate = true
}

async function fetchCompanyDetail(): Promise<void> {
  const reply = await retryWhenFree(() => dispatch('getComoanyDetail'))
  if (reply?.code === 0) commit('setCompanyDetail', reply.data)
}

const topPage = () => shellPages.stack.at(-1)

/**
 * Signs the user in to the company of the record that a push link leads to. A page that was opened by such a link
 * waits for it before it loads. Answers true when nothing had to change, else with the switch's reply.
 */
export async function checkCompanyDiff(record?: { company_id?: number | string }) {
  if (!record) return false
  const companyId = record.company_id === '' ? NaN : Number(record.company_id)
  if (!(companyId >= 0) || companyId === Number(signedIn.value.user.company_id)) return true
  const askingPage = topPage()
  const reply = await dispatch('switchCompany', { companyId })
  if (reply?.code !== 0) return reply
  showToast('企业切换成功')
  enterCompany()
  // The other open pages hold records of the former company, and would save them into this one.
  if (topPage() === askingPage) renewPagesBelow()
  else void reLaunch(entryPagePath)
  // The user is told when the network fails; the workbench asks for both again.
  await Promise.allSettled([buildMenu(), fetchCompanyDetail()])
  return reply
}
