import { call, type Arguments } from '../module'
import { planetRows } from '../operations/planets'
import { session } from '../session'

/** Makes the planet the account's current one. */
export async function selectPlant(args: Arguments<typeof planetRows.selectPlant>) {
  const reply = await call(planetRows.selectPlant, args)
  if (reply.data) session.setPlanet(reply.data)
  return reply
}
