import type { Database } from '../database'
import { recordId } from '../ids'
import { sendSystemNotice } from '../notices/system-notice'
import type { World } from '../world'

interface PlanetApplication {
  userId: string
  name: string
  icon: string
  descr: string
}

export const isPlanetNamed = (database: Database, name: string) =>
  Boolean(database.one('select 1 from planets where name = ?', name))

/** A planet needs inhabitants: the founder's own characters move there from that of newcomers. */
function found(database: Database, { userId, name, icon, descr }: PlanetApplication) {
  const id = recordId()
  database.run(
    'insert into planets (id, name, icon, descr, position) select ?, ?, ?, ?, max(position) + 1 from planets',
    ...[id, name, icon, descr],
  )
  database.run('update planetApplications set planetId = ? where userId = ?', id, userId)
  database.run(
    `update roles set planetId = ?
     where createrUserId = ? and planetId = (select id from planets where isNewUserPlanet)`,
    id,
    userId,
  )
}

/** The operators' word on an application; whoever has sent it hears of it, and may send another one when it is refused. */
export function decidePlanet(world: Pick<World, 'database' | 'messaging'>, userId: string, isGood: boolean) {
  const { database } = world
  const application = database.transaction(() => {
    const waiting = database.one<PlanetApplication>(
      'select * from planetApplications where userId = ? and planetId is null',
      userId,
    )
    if (waiting && isGood) found(database, waiting)
    else if (waiting) database.run('delete from planetApplications where userId = ?', userId)
    return waiting
  })
  if (!application) return
  const outcome = isGood ? '已通过审核，快去看看吧~' : '未通过审核，可以修改后重新申请'
  sendSystemNotice(world, userId, '星球申请', `您申请的星球【${application.name}】${outcome}`)
}

/** Nobody sits in this office: what has waited long enough is approved, unless its name has been given away meanwhile. */
export function approvePlanets(world: Pick<World, 'database' | 'messaging'>, waited: number) {
  const rows = world.database.all<{ userId: string; name: string }>(
    'select userId, name from planetApplications where planetId is null and createdAt <= ? order by createdAt',
    Date.now() - waited,
  )
  for (const { userId, name } of rows) decidePlanet(world, userId, !isPlanetNamed(world.database, name))
}
