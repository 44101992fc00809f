/**
 * Types the build variables that Vite puts on `import.meta.env`. Each is optional, so readers must
 * handle `undefined`, and each is text: even "false" or "0" is truthy.
 */
interface ImportMetaEnv {
  readonly VITE_PLATFORM?: string
  readonly VITE_API?: string
  readonly VITE_PRODUCTION_API?: string
  readonly VITE_WECHAT_MINI_APP_ID?: string
  readonly VITE_WECHAT_APP_ID?: string
  readonly VITE_APPLE_SERVICE_ID?: string
  readonly VITE_PUSH_KEY_ANDROID?: string
  readonly VITE_PUSH_KEY_IOS?: string
  readonly VITE_PRODUCT_PICTURE?: string
  readonly VITE_MAP_TILES?: string
  readonly VITE_MAP_CREDIT?: string
  readonly VITE_POSTER_USER_IDS?: string
  readonly VITE_CLOUD_CALL_NUMBER?: string
  /** Development without a server: canned replies. */
  readonly VITE_MOCK?: string
}
