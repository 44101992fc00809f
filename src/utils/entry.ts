/**
 * What the user means to make once, however often it has to be sent: the contract of a form, a visit, a decision.
 * Whoever holds its content holds it, for as long as the user means the same.
 */
export interface Entry {
  /** By this the server knows a write that it has taken already. Nobody may guess it: who repeats a registration with it is signed in. */
  key: string
  /** A reply was lost: the server may have taken it. */
  mayBeSaved: boolean
}

export const newEntry = (): Entry => ({
  key: crypto.getRandomValues(new Uint32Array(4)).join('-'),
  mayBeSaved: false,
})
