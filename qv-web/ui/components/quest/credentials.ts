import { StorageType } from 'qv-core/graphql/generated/schemaTypes'
import { useGetVerifiableCredentialsForSubjectDidQuery } from 'qv-core/graphql/quest/generated/queries'
import { useEffect, useEffectEvent } from 'react'
import { useWallet } from '../wallet/useWallet'

interface CredentialSubject {
  'schema:hasCredential'?: { name?: string | null; image?: string | null } | null
}

interface Credential {
  credentialSubject?: CredentialSubject | null
}

export const getCredentialImage = (subject: CredentialSubject | null | undefined) => subject?.['schema:hasCredential']?.image ?? undefined

const STORAGE_TYPES = [StorageType.Ceramic, StorageType.Mongodb]

export function useCredentials(isNeeded = true) {
  const { subjectDidFromWallet: subjectDid = '' } = useWallet()
  const { data, loading, refetch } = useGetVerifiableCredentialsForSubjectDidQuery({
    variables: { subjectDid, storageTypes: STORAGE_TYPES },
    skip: !subjectDid || !isNeeded,
  })
  return { credentials: data?.getVerifiableCredentialsForSubjectDid as Credential[] | null | undefined, loading, refetch }
}

/** Requests the credential of a completed quest if it is missing, because the user may have left before it was issued. */
export function useMissingCredential(isQuestComplete: boolean) {
  const { issueSkyforgeVc } = useWallet()
  const { credentials, refetch } = useCredentials(isQuestComplete)
  const isMissing = credentials?.length === 0
  const issueCredential = useEffectEvent(() => issueSkyforgeVc().then(() => refetch()))
  useEffect(() => {
    if (isMissing) issueCredential()
  }, [isMissing])
}
