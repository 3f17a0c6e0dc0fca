import { StorageType } from 'qv-core/graphql/generated/schemaTypes'
import { useGetVerifiableCredentialsForSubjectDidQuery } from 'qv-core/graphql/quest/generated/queries'
import { useWallet } from '../wallet/useWallet'

interface CredentialSubject {
  'schema:hasCredential'?: { name?: string | null; image?: string | null } | null
}

interface Credential {
  credentialSubject?: CredentialSubject | null
}

export const getCredentialImage = (subject: CredentialSubject | null | undefined) => subject?.['schema:hasCredential']?.image ?? undefined

const STORAGE_TYPES = [StorageType.Ceramic, StorageType.Mongodb]

/** The current user's credentials. */
export function useCredentials() {
  const { subjectDidFromWallet: subjectDid = '' } = useWallet()
  const { data, loading, refetch } = useGetVerifiableCredentialsForSubjectDidQuery({
    variables: { subjectDid, storageTypes: STORAGE_TYPES },
    skip: !subjectDid,
    fetchPolicy: 'cache-and-network',
    nextFetchPolicy: 'cache-first',
  })
  return { credentials: data?.getVerifiableCredentialsForSubjectDid as Credential[] | null | undefined, loading, refetch }
}
