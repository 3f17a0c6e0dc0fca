import { CredentialWallet } from './CredentialWallet'
import { callWalletServer } from './walletServer'

export interface TorusUser {
  /** Kept in memory only. Never log or store it. */
  privateKey: string
}

/** The wallet of the logged-in user. */
export async function openWallet() {
  const torusUser = await callWalletServer<TorusUser>('key')
  const walletInstance = await CredentialWallet.build(torusUser.privateKey)
  return { torusUser, walletInstance, subjectDid: walletInstance.subjectDid }
}
