/** How many pictures may prove a shipment or a receipt. */
export const MOST_VOUCHERS = 3
