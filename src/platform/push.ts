import { phoneShell, type PushMessage } from './bridge'

export type { PushMessage }

let listening = false

/** Starts the phone's push service, if it has one. The messages are told to the first listener given. */
export function startPush(
  onMessage: (message: PushMessage) => void,
  options: Record<string, string>,
  started: (result: { success: number | string; device_token: string }) => void,
): void {
  const plugin = phoneShell()?.push
  if (!plugin) return
  if (!listening) plugin.addListener(onMessage)
  listening = true
  plugin.init(options, started)
}
