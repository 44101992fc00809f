import { computed } from 'vue'
import { commit, getters } from '@/store'
import type { PermissionNode } from '@/store/records/account'

/** The features that the user has at hand on the workbench, which shows every change at once. */
export const commonFunctions = computed({
  get: () => getters.getUserRightListCommon().children ?? [],
  set: (children: PermissionNode[]) => commit('setUserRightListCommon', { name: '常用功能', children }),
})
