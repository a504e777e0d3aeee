/** What a hosted page hears of a payment that it asked for. */
export interface H5CallbackResult {
  success: boolean
  cancelled?: boolean
  /** For the page to show. */
  message?: string
  orderId?: string
  data?: unknown
  rewards?: unknown[]
  /** As the page sent it. */
  clientData?: unknown
}

export const CANCELLED = '已取消支付'
