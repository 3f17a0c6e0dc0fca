import { callWalletServer } from './walletServer'

export interface CredentialEntry {
  title: string
  id: string
}

const SIGNING_KEY = 'Signing Key'
const STREAM = 'ceramic://'

/** SHA-256 in lower-case hexadecimal. Browsers only have `crypto.subtle` on pages served over HTTPS or from localhost. */
async function sha256(text: string): Promise<string> {
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text))
  return Array.from(new Uint8Array(hash), (byte) => byte.toString(16).padStart(2, '0')).join('')
}

/** A user's credentials, issued to an identifier that is derived from their private key. */
export class CredentialWallet {
  private constructor(readonly contents: { name: string; controller: string }[]) {}

  static async build(privateKey: string) {
    const controller = `did:qv:${await sha256(`${SIGNING_KEY} ${privateKey.padStart(64, '0')}`)}`
    return new CredentialWallet([{ name: SIGNING_KEY, controller }])
  }

  get subjectDid() {
    return this.contents.find(({ name }) => name === SIGNING_KEY)!.controller
  }

  async readCredentials(): Promise<CredentialEntry[]> {
    return (await callWalletServer<{ credentials?: CredentialEntry[] }>('credentials')).credentials ?? []
  }

  async readStream(id: string): Promise<unknown> {
    return (await callWalletServer<{ content?: unknown }>('stream', { id })).content
  }

  async addCredential({ title, id }: Partial<CredentialEntry> & { title: string }) {
    if (!id) throw new Error('No streamId provided')
    await callWalletServer('credentials/add', { title, id: id.startsWith(STREAM) ? id : STREAM + id })
  }
}
