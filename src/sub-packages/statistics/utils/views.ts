import { computed, reactive, ref } from 'vue'
import { useLoad } from '@/flows/load'
import { isLeader, privilegeMenu } from '@/utils/rights'
import { scrollTop } from '@/utils/utils'

const allViews = [
  { title: '个人', type: 0, auth: 'person' },
  { title: '团队', type: 1, auth: 'team' },
  { title: '管辖区域', type: 2, auth: 'region' },
]

/** Whose figures a page shows. The first view follows from the user's place, so the cards needn't wait for the tabs. */
export function useViews(
  module: 'customer' | 'clue' | 'task_integral' | 'target_manage',
  onSwitch: () => void,
) {
  const candidates = module === 'clue' ? allViews : allViews.slice(0, 2)
  const viewsAmong = (keys: string[]) => privilegeMenu(candidates, keys, `${module}_data`)
  const tabs = useLoad(async ask =>
    viewsAmong((await ask('getPrivilegeMenu', { module_type: module })) ?? []),
  )
  const mayHaveTabs = viewsAmong(candidates.map(({ auth }) => auth)).length > 1
  const type = ref(isLeader() ? 1 : 0)

  function onChange(view: { type: number }): void {
    if (view.type === type.value) return
    type.value = view.type
    scrollTop()
    onSwitch()
  }

  return reactive({
    /** 0 own, 1 team, 2 region. */
    type,
    /** The view as the server counts it. */
    dataType: computed(() => type.value + 1),
    /** For `nav-tab.vue`. */
    nav: computed(() => ({
      title: allViews[type.value]!.title,
      moduleList: tabs.data ?? [],
      currentIndex: tabs.data?.findIndex(view => view.type === type.value),
      onChange,
      // Without the tabs there would be no way to the other views.
      rightText: mayHaveTabs && tabs.state === 'failed' ? '切换' : undefined,
      onTextClick: tabs.load,
    })),
    /** Asks for the tabs unless they are there. */
    load: async () => !!tabs.data || tabs.load(),
  })
}
