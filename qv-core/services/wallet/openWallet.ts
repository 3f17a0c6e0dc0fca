import { CredentialWallet } from './CredentialWallet'
import { callWalletServer } from './walletServer'

export interface TorusUser {
  /** Held in memory only, never logged and never stored. */
  privateKey: string
}

/** The signed-in person's wallet. */
export async function openWallet() {
  const torusUser = await callWalletServer<TorusUser>('key')
  const walletInstance = await CredentialWallet.build(torusUser.privateKey)
  return { torusUser, walletInstance, subjectDid: walletInstance.subjectDid }
}
