import type { Reply } from './operation'

export async function request(
  _verb: 'GET' | 'POST',
  _path: string,
  _parameters: Record<string, unknown>,
): Promise<Reply> {
  throw new Error('not connected')
}
