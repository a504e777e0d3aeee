/*
 * Takes an account's application for a new planet and stores it as a row that waits for a
 * decision. Checks go from the form's own fields to what the database knows; the first that fails
 * throws, and the insert comes last.
 */
import { planetRows } from '@/api/operations/planets'
import { text, textUpTo } from '../arguments'
import { answer, Refusal } from '../handler'
import { picture } from '../media/pictures'
import { isPlanetNamed } from './applications'

export const planetApplications = answer(planetRows, {
  /** One from each account. */
  createPlant(draft, { database, account, settings }) {
    const application = {
      name: textUpTo(20, draft.name, '星球名称'),
      icon: picture(settings, draft.icon),
      descr: textUpTo(300, draft.descr, '星球描述'),
      reason: textUpTo(200, draft.createReason, '创建理由'),
    }
    // Same keys as `application`; their order decides which message comes first when several
    // fields are empty.
    const missing = {
      name: '请填写星球名称',
      icon: '请上传星球图标',
      descr: '请填写星球描述',
      reason: '请填写创建理由',
    }
    for (const [field, refusal] of Object.entries(missing)) {
      if (!application[field as keyof typeof missing]) throw new Refusal(refusal)
    }
    const categoryId = text(draft.categoryId1)
    if (!database.one('select 1 from categories where id = ? and level = 1', categoryId)) {
      throw new Refusal('请选择星球来源')
    }
    if (isPlanetNamed(database, application.name)) throw new Refusal('已经有这个星球了')
    // An approved application keeps its row, with the planet's id in it, so it bars the account
    // from then on.
    const earlier = database.one<{ planetId: string | null }>(
      'select planetId from planetApplications where userId = ?',
      account.id,
    )
    if (earlier) throw new Refusal(earlier.planetId ? '每个账号只能创建 1 个星球' : '你已经申请过一个星球，请等待审核')
    database.insert('planetApplications', { userId: account.id, ...application, categoryId, createdAt: Date.now() })
  },
})
