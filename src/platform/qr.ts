/** A picture of a text's QR code, as a data address. */
export async function qrPicture(text: string, size: number): Promise<string> {
  const { toDataURL } = await import('qrcode')
  return toDataURL(text, { width: size, margin: 1 })
}
