import { postJsonAuthorized } from 'qv-core/client/login'
import { getSessionToken } from 'qv-core/client/sessionToken'

/** Calls the server, which stores each user's key and credentials. */
export async function callWalletServer<Reply>(path: string, body: object = {}): Promise<Reply> {
  const [status, reply] = (await postJsonAuthorized(`api/wallet/${path}`, body, getSessionToken() ?? '')) ?? []
  if (status !== 200) throw new Error(reply?.message ?? 'The wallet cannot be reached.')
  return reply as Reply
}
