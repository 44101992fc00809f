/** An item of the bar of chosen items; a contract names its customer too. */
export interface ChosenItem {
  name: string
  client?: { name: string } | null
}
