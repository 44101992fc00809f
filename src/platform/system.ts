import { startErrand } from './background'
import { phoneShell } from './bridge'

interface SystemInfo {
  /** Name and version of the phone's system, such as "iOS 17.2" or "Android 14". */
  system: string
  /** The phone's model, such as "Pixel 8", or its system where the browser doesn't tell. */
  model: string
  platform: 'ios' | 'android' | 'other'
  statusBarHeight: number
  windowWidth: number
  windowHeight: number
}

function readSystem(agent: string): string {
  const ios = /(?:iPhone|iPad|iPod).*? OS (\d+(?:_\d+)*)/.exec(agent)
  if (ios) return `iOS ${ios[1]!.replaceAll('_', '.')}`
  const android = /Android (\d+(?:\.\d+)*)/.exec(agent)
  if (android) return `Android ${android[1]}`
  const other = /(Windows|Mac OS X|Linux)\D*(\d+)?/.exec(agent)
  return other ? `${other[1]!.replaceAll(' ', '')} ${other[2] ?? 0}` : 'other 0'
}

function readModel(agent: string): string | undefined {
  const phone = /iPhone|iPad|Android [^;)]*; ([^;)]{2,})/.exec(agent)
  return phone?.[1]?.split(' Build')[0] ?? phone?.[0]
}

/** The room that the phone's own status bar takes at the top, in px. */
function readStatusBar(): number {
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;visibility:hidden;height:env(safe-area-inset-top,0px)'
  document.body.append(probe)
  const height = probe.offsetHeight
  probe.remove()
  return height
}

export function getSystemInfoSync(): SystemInfo {
  const system = phoneShell()?.system ?? readSystem(navigator.userAgent)
  const column = document.querySelector('.app-column')
  return {
    system,
    model: phoneShell()?.model ?? readModel(navigator.userAgent) ?? system,
    platform: system.startsWith('iOS') ? 'ios' : system.startsWith('Android') ? 'android' : 'other',
    statusBarHeight: readStatusBar(),
    windowWidth: column?.clientWidth ?? innerWidth,
    windowHeight: innerHeight,
  }
}

/** Runs something as soon as the phone has nothing else to do. */
export function whenIdle(run: () => void): void {
  if (typeof requestIdleCallback === 'function') requestIdleCallback(run)
  else setTimeout(run, 300)
}

/** Ends the app. A browser window that the user opened himself stays: nothing may close it. */
export function quitApp(): void {
  const shell = phoneShell()
  if (shell?.quit) shell.quit()
  else window.close()
}

/** Puts the keyboard away: the field that is typed into loses the focus. */
export const hideKeyboard = () => (document.activeElement as HTMLElement | null)?.blur()

/** Opens an address outside the app, so that the browser shows or fetches it. */
export function openOutside(url: string): void {
  const link = document.createElement('a')
  link.href = url
  link.target = '_blank'
  link.rel = 'noopener'
  startErrand()
  link.click()
}
