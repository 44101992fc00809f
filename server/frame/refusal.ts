/** A refusal that the user is told about; everything that the call wrote is undone. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number,
    readonly data: unknown,
  ) {
    super(message)
  }
}

export const refuse = (message: string, code = 1, data: unknown = null) => new Refusal(message, code, data)
