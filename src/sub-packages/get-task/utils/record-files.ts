/** How many pictures and videos a completion record takes. */
export const MOST_ATTACHMENTS = 9
