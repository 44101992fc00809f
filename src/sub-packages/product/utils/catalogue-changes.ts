// Several lists of products can lie in the page stack. One that missed a change would show old prices, and send them
// back to the server when it takes a product off the shelf.

let changeCount = 0

export const noteCatalogueChange = (): void => void changeCount++

/** For a list: the function tells whether a product was saved, shelved or deleted since it was last called. */
export function trackCatalogueChanges(): () => boolean {
  let seenCount = changeCount
  return () => {
    const hasChanged = seenCount !== changeCount
    seenCount = changeCount
    return hasChanged
  }
}
