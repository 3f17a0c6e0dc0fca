import { randomBytes } from 'node:crypto'
import { HttpError, readJson, sendJson } from '../http/body'
import type { Handler } from '../http/handler'
import { Collection, type Stored } from '../store/collection'
import { credentials } from './credentials'

interface WalletRecord extends Stored {
  privateKey: string
  credentials: { title: string; id: string }[]
}
const wallets = new Collection<WalletRecord>('wallets', {})

/** Far more than normal use needs. */
const MAX_CREDENTIALS = 100
const MAX_TITLE_LENGTH = 200

const walletOf = (userId: string) =>
  wallets.get(userId) ?? wallets.insert({ _id: userId, privateKey: randomBytes(32).toString('hex'), credentials: [] })

/** Answers a request of the client's wallet. */
type Call = (userId: string, body: Record<string, unknown>) => object

const CALLS: Record<string, Call> = {
  /** The key is only created once, because the user's identifier is derived from it. */
  key: (userId) => ({ privateKey: walletOf(userId).privateKey }),
  credentials: (userId) => ({ credentials: walletOf(userId).credentials }),
  'credentials/add'(userId, { title, id }) {
    const wallet = walletOf(userId)
    const added = { title: String(title).slice(0, MAX_TITLE_LENGTH), id: String(id).slice(0, MAX_TITLE_LENGTH) }
    wallets.update(userId, { credentials: [...wallet.credentials, added].slice(-MAX_CREDENTIALS) })
    return {}
  },
  stream: (userId, { id }) => ({ content: id === `ceramic://${userId}` ? credentials.get(userId)?.credential : undefined }),
}

/** The storage behind the client's credential wallet. Users only reach their own. */
export const answerWallet: Handler = async (request, response, url, context) => {
  const body = await readJson(request, 10_000)
  const { viewer } = context
  if (!viewer) throw new HttpError(403, 'Please log in first.')
  const name = url.pathname.replace('/api/wallet/', '')
  if (!Object.hasOwn(CALLS, name)) throw new HttpError(404, 'There is nothing at this address.')
  return sendJson(request, response, CALLS[name](viewer._id, body))
}
