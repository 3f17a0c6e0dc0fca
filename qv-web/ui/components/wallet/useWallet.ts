import { useCurrentUser } from 'qv-core/client/currentUser'
import { StorageType } from 'qv-core/graphql/generated/schemaTypes'
import { useIssueSkyforgeCredentialMutation } from 'qv-core/graphql/quest/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useUniversalWallet } from './UniversalWalletProvider'

const log = logger('useWallet')

/** The request in progress. Simultaneous callers share it. */
let pendingRequest: Promise<void> | undefined

export function useWallet() {
  const { currentUser } = useCurrentUser()
  const { walletInstance, subjectDid, setWallet } = useUniversalWallet()
  const [issueCredential] = useIssueSkyforgeCredentialMutation()

  /** Call this after the user has been loaded. */
  async function initWallet() {
    const userId = currentUser?._id
    if (!userId || walletInstance) return
    try {
      const { openWallet } = await import('qv-core/services/wallet/openWallet')
      setWallet({ userId, ...(await openWallet()) })
    } catch (error) {
      log.warn('The wallet could not be opened', error)
    }
  }

  async function holdsCredential() {
    const [first] = (await walletInstance?.readCredentials()) ?? []
    return Boolean(first && (await walletInstance!.readStream(first.id)))
  }

  /** Issues the credential for the first season's quest. Users who already have it don't get another one. */
  function issueSkyforgeVc(storageType: StorageType = StorageType.Ceramic) {
    pendingRequest ??= issue(storageType).finally(() => {
      pendingRequest = undefined
    })
    return pendingRequest
  }
  async function issue(storageType: StorageType) {
    if (!subjectDid) return
    try {
      if (await holdsCredential()) return
      const { data } = await issueCredential({ variables: { subjectDid, storageType } })
      await walletInstance?.addCredential({ title: 'SFL Season 1 VC', id: data?.issueSkyforgeCredential?.storageId ?? undefined })
    } catch (error) {
      log.error('Error issuing SF Credential', error)
    }
  }

  return { initWallet, issueSkyforgeVc, walletInstance, subjectDidFromWallet: subjectDid }
}
