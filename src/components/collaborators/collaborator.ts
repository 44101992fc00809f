/** Somebody who works on a lead or a customer beside its follower. */
export interface Collaborator {
  user_id: number
  name: string
  picture?: string
}
