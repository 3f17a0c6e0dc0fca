import { useCurrentUser } from 'qv-core/client/currentUser'
import type { CredentialWallet } from 'qv-core/services/wallet/CredentialWallet'
import type { TorusUser } from 'qv-core/services/wallet/openWallet'
import { createCtx } from 'qv-core/utilities/createCtx'
import { type ReactNode, useMemo, useState } from 'react'

interface OpenWallet {
  /** The wallet's owner. */
  userId: string
  subjectDid: string
  torusUser: TorusUser
  walletInstance: CredentialWallet
}

interface UniversalWallet extends Partial<OpenWallet> {
  setWallet(wallet: OpenWallet): void
  clearUniversalWalletContext(): void
}

const [useUniversalWallet, Provider] = createCtx<UniversalWallet>()

export { useUniversalWallet }

/** The current user's credential wallet, from its opening until the user logs out. */
export function UniversalWalletProvider({ children }: { children: ReactNode }) {
  const userId = useCurrentUser().currentUser?._id
  const [wallet, setWallet] = useState<OpenWallet | null>(null)
  // Drop a wallet whose owner has logged out while it was opening.
  if (wallet && wallet.userId !== userId) setWallet(null)

  const value = useMemo(() => ({ ...wallet, setWallet, clearUniversalWalletContext: () => setWallet(null) }), [wallet])
  return <Provider value={value}>{children}</Provider>
}
