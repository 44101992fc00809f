// What only a phone's native shell can give. A shell that wraps the app provides this object before the app
// starts; in a browser, or in a shell that lacks a member, the app does without it.

export interface PushMessage {
  body?: { activity?: string }
  activity?: string
  extra?: Record<string, unknown>
}

export interface PushPlugin {
  addListener(listener: (message: PushMessage) => void): void
  init(
    options: Record<string, string>,
    started: (result: { success: number | string; device_token: string }) => void,
  ): void
}

/** What an outside account tells about its owner. */
export interface OutsideUser {
  openId?: string
  openid?: string
  unionId?: string
  nickName?: string
  avatarUrl?: string
  gender?: number
}

export interface OutsideSignIn {
  /** The providers that the phone offers: "weixin", "qq", "apple". */
  providers(): Promise<string[]>
  signIn(
    provider: string,
    options?: { onlyAuthorize?: boolean; scope?: string },
  ): Promise<{ code?: string; accessToken?: string }>
  userInfo(provider: string): Promise<OutsideUser>
  /** The older services of iOS below 13. */
  services?(): Promise<
    { id: string; signIn(options: { scope: string }): Promise<{ userInfo: OutsideUser }> }[]
  >
  /** A one-time authorisation code of the mini-program. */
  miniProgramCode?(): Promise<{ code: string }>
}

interface PhoneShell {
  system?: string
  model?: string
  push?: PushPlugin
  outside?: OutsideSignIn
  /** Puts a picture (a data or blob address) into the phone's album. */
  saveToAlbum?(picture: string): Promise<void>
  /** Hands a picture to a chat or a moments feed. */
  shareImage?(target: 'chat' | 'moments', picture: string): Promise<void>
  /** Opens a place in the phone's map app. */
  openPlace?(place: { latitude: number; longitude: number; name?: string; address?: string }): void
  /** Whether the phone lets the app know its position. */
  isLocationAllowed?(): Promise<boolean>
  /** Opens the phone's settings for the app, and ends when the user is back. */
  openSettings?(): Promise<void>
  quit?(): void
}

declare global {
  interface Window {
    phoneShell?: PhoneShell
  }
}

export const phoneShell = (): PhoneShell | undefined => window.phoneShell
