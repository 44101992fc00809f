import type { PartnerRecord } from '@/store/records/sources'

/** The contact person with his position; empty when neither is known. */
export const contactOf = ({ user_name, position }: PartnerRecord): string =>
  [user_name, position].filter(Boolean).join('\u00a0\u00a0')
