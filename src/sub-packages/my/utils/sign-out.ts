import { commit } from '@/store'
import { signInPagePath } from '@/page-config'
import { navigate } from '@/utils/navigation'

/** Takes the sign-in record away and leads to the sign-in page, which closes every other one. */
export function signOut(): void {
  commit('clearLoginData')
  navigate({ url: signInPagePath }, 'reLaunch')
}
