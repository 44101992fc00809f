/** A length as pages give it, for a style: "20rpx" is 20 of the 750 parts of the app's width. */
export const cssLength = (length: string): string =>
  length.replace(/(-?[\d.]+)rpx/g, (_, parts: string) => `calc(${parts} * var(--rpx))`)
