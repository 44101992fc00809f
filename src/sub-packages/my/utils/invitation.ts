/*
 * Describes the invitation poster as data: a background, the picture of the code, a title and the
 * code in words. Everything is centred on 292, half of the width of 584; the picture fits this
 * too, as 78 + 428 / 2 = 292.
 */
import type { Painting } from '@/components/poster/painting'
import background from '../assets/invitation.svg'

interface Invitation {
  title: string
  /**
   * Written out below the picture, after its label.
   */
  code: string
  /** The picture of the code. */
  qr: string
}

/** The poster by which a company invites others to apply to it. */
export const invitationPoster = ({ title, code, qr }: Invitation): Painting => ({
  width: 584,
  height: 924,
  views: [
    { type: 'image', url: background, left: 0, top: 0, width: 584, height: 924 },
    { type: 'image', url: qr, left: 78, top: 222, width: 428, height: 428 },
    {
      type: 'text',
      content: title,
      left: 292,
      top: 74,
      width: 452,
      fontSize: 36,
      color: '#1C2946',
      textAlign: 'center',
      lineHeight: 42,
      breakWord: true,
      MaxLineNumber: 2,
    },
    {
      type: 'text',
      content: `邀请码：${code}`,
      left: 292,
      top: 682,
      fontSize: 28,
      color: '#66728A',
      textAlign: 'center',
    },
  ],
})
