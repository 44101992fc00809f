/**
 * What differs from build to build. A build is chosen when the app is built:
 *   VITE_PLATFORM=2        the brand's build (1, the maker's own, is the default)
 *   VITE_API=production    talks to the production API (else to the address that serves the app)
 * Any single value can be set the same way, under the name given beside it.
 */
interface BuildSettings {
  /** The company word of the build, as texts name it. */
  companyWord: string
  productTitle: string
  webDomain: string
  productionApi: string
  /** Application ids of the outside sign-in services. */
  wechatMiniAppId: string
  wechatAppId: string
  appleServiceId: string
  /** Application keys of the push service. */
  pushKeyAndroid: string
  pushKeyIos: string
  operator: Operator
}

/** Who provides the service, as the legal texts name him. */
interface Operator {
  company: string
  mailbox: string
  address: string
  /** The district whose court decides. */
  area: string
  tel: string
}

type Platform = 1 | 2

const builds: Record<Platform, BuildSettings> = {
  1: {
    companyWord: 'Lumeo',
    productTitle: 'Lumeo门店助手',
    webDomain: 'www.lumeo.example',
    productionApi: 'https://api.lumeo.example',
    wechatMiniAppId: 'lumeo-wechat-mini',
    wechatAppId: 'lumeo-wechat-app',
    appleServiceId: 'example.lumeo.signin',
    pushKeyAndroid: '',
    pushKeyIos: '',
    operator: {
      company: 'Lumeo信息科技有限公司',
      mailbox: 'service@lumeo.example',
      address: '上海市浦东新区Lumeo信息科技有限公司客户服务部',
      area: '上海市浦东新区',
      tel: '021-60000001',
    },
  },
  2: {
    companyWord: 'Dorvik',
    productTitle: 'Dorvik门店助手',
    webDomain: 'www.dorvik.example',
    productionApi: 'https://api.dorvik.example',
    wechatMiniAppId: 'dorvik-wechat-mini',
    wechatAppId: 'dorvik-wechat-app',
    appleServiceId: 'example.dorvik.signin',
    pushKeyAndroid: '',
    pushKeyIos: '',
    operator: {
      company: 'Dorvik家居有限公司',
      mailbox: 'service@dorvik.example',
      address: '上海市闵行区Dorvik家居有限公司客户服务部',
      area: '上海市闵行区',
      tel: '021-60000002',
    },
  },
}

export function settingsFor(env: Partial<ImportMetaEnv>) {
  const platform: Platform = env.VITE_PLATFORM === '2' ? 2 : 1
  const build = builds[platform]
  const productionApi = env.VITE_PRODUCTION_API || build.productionApi
  return {
    platform,
    companyWord: build.companyWord,
    productTitle: build.productTitle,
    webDomain: build.webDomain,
    operator: build.operator,
    productionApi,
    /** Put before every relative API path. */
    apiBaseUrl: env.VITE_API === 'production' ? productionApi : '',
    wechatMiniAppId: env.VITE_WECHAT_MINI_APP_ID || build.wechatMiniAppId,
    wechatAppId: env.VITE_WECHAT_APP_ID || build.wechatAppId,
    appleServiceId: env.VITE_APPLE_SERVICE_ID || build.appleServiceId,
    pushKeyAndroid: env.VITE_PUSH_KEY_ANDROID || build.pushKeyAndroid,
    pushKeyIos: env.VITE_PUSH_KEY_IOS || build.pushKeyIos,
    /** Shown where a product has no picture. */
    productPicture: env.VITE_PRODUCT_PICTURE || '/product.svg',
    /** Where the pictures of maps come from, drawn in WGS-84, and whom the map names for them. */
    mapTiles: env.VITE_MAP_TILES || 'https://tile.openstreetmap.org/{z}/{x}/{y}.png',
    mapCredit: env.VITE_MAP_CREDIT || '© OpenStreetMap',
    /** The users who see the app's posters in the settings. */
    posterPreviewUserIds: (env.VITE_POSTER_USER_IDS || '7,18,30').split(',').map(Number),
    /** The number from which the cloud-call service rings the user. */
    cloudCallNumber: env.VITE_CLOUD_CALL_NUMBER || '02160000000',
  }
}

export const settings = settingsFor(import.meta.env ?? {})

/** True in a build for the production API, which has no test screens and only the released features. */
export const isProductionApi = settings.apiBaseUrl === settings.productionApi
