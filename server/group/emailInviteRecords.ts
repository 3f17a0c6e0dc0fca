import { Collection, type Stored } from '../store/collection'

/** An invitation to an address: no confirmed account has it yet, or one whose person is known by no name. */
interface EmailInviteRecord extends Stored {
  group: string
  userEmail: string
  role: string
  message: string | null
  by: string
  since: number
}

export const emailInvites = new Collection<EmailInviteRecord>('emailInvites', { group: 'group', userEmail: 'userEmail', since: 'since' })
