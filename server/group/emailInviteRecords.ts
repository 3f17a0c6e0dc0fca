import { Collection, type Stored } from '../store/collection'

/** An invitation to an email that no confirmed account has yet, or whose owner signed up anonymously. */
interface EmailInviteRecord extends Stored {
  group: string
  userEmail: string
  role: string
  message: string | null
  by: string
  /** Whether no other address was invited at the same time. Only then does the invitation readmit a person who was removed. */
  isAlone?: boolean
  since: number
}

export const emailInvites = new Collection<EmailInviteRecord>('emailInvites', { group: 'group', userEmail: 'userEmail', since: 'since' })
