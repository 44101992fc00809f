// A dealer and a store number their states differently. The local server uses this file too, so it imports nothing.

export const DealerStatus = { disabled: 1, enabled: 2 } as const

export const StoreStatus = { enabled: 1, disabled: 2 } as const
