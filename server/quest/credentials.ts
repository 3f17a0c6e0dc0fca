import type { StorageType } from 'qv-core/graphql/generated/schemaTypes'
import { ensure } from '../errors'
import { baseUrlFor } from '../mail/sendMail'
import { earnsCredential } from '../permissions'
import { Collection, type Stored } from '../store/collection'
import { cards, type UserRecord } from '../store/records'
import { hasEnded, quests } from './quest'

/** A credential for a completed quest. Each user has one at most, so its `_id` is the user's. */
interface CredentialRecord extends Stored {
  subjectDid: string
  storageType: StorageType
  credential: object
}
export const credentials = new Collection<CredentialRecord>('credentials', {})

const DID = /^did:[a-z\d]+:\S+$/

/** The user's credential. It is created when they first request it after completing a quest. */
export function issueCredential(user: UserRecord, subjectDid: string | null | undefined, storageType: StorageType): CredentialRecord {
  const existing = credentials.get(user._id)
  if (existing) return existing
  const quest = quests.list({ userId: user._id }).find((each) => earnsCredential(cards.get(each.rainbowRoadId)) && hasEnded(each))
  ensure(quest, 'Please complete a quest first.')
  ensure(subjectDid && DID.test(subjectDid), 'Your wallet is not ready yet.')
  const road = cards.get(quest.rainbowRoadId)
  const credential = {
    '@context': ['https://www.w3.org/2018/credentials/v1', { schema: 'https://schema.org/' }],
    type: ['VerifiableCredential'],
    issuer: baseUrlFor(null),
    issuanceDate: new Date().toISOString(),
    credentialSubject: {
      id: subjectDid,
      'schema:hasCredential': {
        type: 'schema:EducationalOccupationalCredential',
        name: road?.title,
        image: road?.media?.thumb || road?.media?.icon || road?.rainbowRoadSettings?.header?.image,
      },
    },
  }
  return credentials.insert({ _id: user._id, subjectDid, storageType, credential })
}
