import { computed, watch } from 'vue'
import { paymentApi } from '@/api'
import type { ShippingAddress } from '@/api/records/wallet'
import { useDraft } from '@/components/controls/use-draft'
import { useRecord } from '@/components/controls/use-record'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'
import type { Region } from './regions'

const empty: Omit<ShippingAddress, 'id'> = {
  name: '',
  phone: '',
  birthday: '',
  province: '',
  city: '',
  district: '',
  provinceCode: '',
  cityCode: '',
  districtCode: '',
  detailAddress: '',
}

const MOBILE = /^1[3-9]\d{9}$/

/** The account's one address. It can be saved once it is known what is stored, and not over what was never read. */
export function useAddress() {
  const own = page()
  // As one field: parts of two addresses would make a third one.
  const draft = useDraft('address', { address: empty })
  const { address } = draft.content
  const record = useRecord(async () => (await paymentApi.getAddressList()).data?.dataList ?? [], { once: true })
  watch(record.data, addresses => {
    if (!addresses) return
    const stored = { ...empty }
    for (const key of Object.keys(empty) as (keyof typeof empty)[]) stored[key] = addresses[0]?.[key] ?? ''
    draft.beginWith({ address: stored })
    if (draft.isRestored) toast('已恢复上次没有保存的内容')
  })

  const region = computed(() => {
    const { province, city, district } = address
    return province && city && district ? [province, city, district].join('/') : ''
  })
  const codes = computed(() => [address.provinceCode, address.cityCode, address.districtCode])

  function choose([province, city, district]: Region[]) {
    Object.assign(address, { province: province!.text, city: city!.text, district: district!.text })
    Object.assign(address, {
      provinceCode: province!.value,
      cityCode: city!.value,
      districtCode: district!.value,
    })
  }

  function fault() {
    if (!address.name.trim()) return '请输入收货人姓名'
    if (!address.phone.trim()) return '请输入手机号码'
    if (!MOBILE.test(address.phone.trim())) return '请输入正确的手机号码'
    if (!region.value) return '请选择所在地区'
    return address.detailAddress.trim() ? '' : '请输入详细地址'
  }

  async function save() {
    const found = fault()
    if (found) return toast(found)
    const addressId = record.data.value?.[0]?.id ?? ''
    await paymentApi.editAddressInfo({ addressId, ...address, requestId: draft.id })
    await draft.clear()
    toast('保存成功', { icon: 'success' })
    await own.back()
  }

  return { address, record, region, codes, choose, save }
}
