import { Collection, type Stored } from '../store/collection'

/** An invitation to an email that no confirmed account has yet, or whose owner signed up anonymously. */
interface EmailInviteRecord extends Stored {
  group: string
  userEmail: string
  role: string
  message: string | null
  by: string
  /** Invited on its own, not in a list. Only such an invitation readmits people who were removed. */
  isAlone?: boolean
  since: number
}

export const emailInvites = new Collection<EmailInviteRecord>('emailInvites', { group: 'group', userEmail: 'userEmail', since: 'since' })
