export interface FeatureTile {
  key: string
  name: string
  icon: string
  /** Empty for a feature without a page. */
  url: string
}
