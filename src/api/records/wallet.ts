export interface Balance {
  usableQib: number
  usableStar: number
}

/** A purchase tier of 星钻. */
export interface StarTier {
  id: string
  name: string
  price: number
  buyNum: number
  giveNum: number
  icon: string
  tag: string
  appleProductId: string
  descNum: string
}

/** A tier of the exchange of 星钻 into 云栖币. */
export interface ExchangeTier {
  id: string
  starNum: number
  qibNum: number
}

/** A row of a ledger: the change with its sign. */
export interface WalletLog {
  descr: string
  createdAt: string
  qib?: number
  starNum?: number
}

export interface PaymentOrder {
  orderId: string
  /** What WeChat Pay is called with. */
  data?: Record<string, string>
  /** What Alipay is called with. */
  orderStr?: string
}

export interface PaymentCheck {
  needRealNameAuth: boolean
  canPay: boolean
  rejectReason: string
}

export interface ShippingAddress {
  id: string
  name: string
  phone: string
  birthday: string
  province: string
  city: string
  district: string
  provinceCode: string
  cityCode: string
  districtCode: string
  detailAddress: string
}
