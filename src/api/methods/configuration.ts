import { call } from '../module'
import { systemRows } from '../operations/system'
import { session } from '../session'

/** The three below fill the stores and resolve with nothing. */
export async function getDict() {
  const { data } = await call(systemRows.getDict)
  if (data) session.setDict(data)
}

export async function getGlobalDictAggregate() {
  const { data } = await call(systemRows.getGlobalDictAggregate)
  if (data) session.setDict(data)
}

export async function getCommonConfig() {
  const { data } = await call(systemRows.getCommonConfig, { params: {} })
  if (data) session.setConfig(data)
}

export const checkUpdate = (params: { platform?: unknown }) => call(systemRows.checkUpdate, { params })
