/** Where the pictures that prove a shipment or a receipt are stored, and how many each may have. */
export const VOUCHER_FOLDER = 6
export const MOST_VOUCHERS = 3
