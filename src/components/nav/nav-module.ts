/** One of the modules between which a navigation bar switches; the page adds keys of its own. */
export interface NavModule {
  title: string
  /** The page of the module, when it is a page of its own. */
  url?: string
}
