import { anniversaryRows } from '@/api/operations/anniversary'
import type { ShippingAddress } from '@/api/records/wallet'
import { text, textUpTo } from '../arguments'
import { answer, Refusal } from '../handler'
import { recordId } from '../ids'

const required = (value: unknown, refusal: string) => {
  const content = text(value, 50)
  if (!content) throw new Refusal(refusal)
  return content
}

export const addresses = answer(anniversaryRows, {
  getAddressList: (_, { database, account }) => ({
    dataList: database.all<ShippingAddress>('select * from addresses where userId = ?', account.id),
  }),

  /** Only who has read the stored address changes it: the app names it. */
  editAddressInfo({ addressId, ...sent }, { database, account, checked }) {
    checked(addressId)
    const known = database.one<{ id: string }>('select id from addresses where userId = ?', account.id)
    if ((known?.id ?? '') !== text(addressId)) throw new Refusal('收货地址有变化，请重新打开此页')
    const phone = required(sent.phone, '请输入手机号码')
    if (!/^1[3-9]\d{9}$/.test(phone)) throw new Refusal('请输入正确的手机号码')
    const address = {
      name: required(sent.name, '请输入收货人姓名'),
      phone,
      birthday: text(sent.birthday, 30),
      province: required(sent.province, '请选择所在地区'),
      city: required(sent.city, '请选择所在地区'),
      district: required(sent.district, '请选择所在地区'),
      provinceCode: text(sent.provinceCode, 6),
      cityCode: text(sent.cityCode, 6),
      districtCode: text(sent.districtCode, 6),
      detailAddress: textUpTo(200, sent.detailAddress, '详细地址'),
    }
    if (!address.detailAddress) throw new Refusal('请输入详细地址')
    database.run('delete from addresses where userId = ?', account.id)
    database.insert('addresses', { id: known?.id ?? recordId(), userId: account.id, ...address })
  },
})
