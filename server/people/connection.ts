import { Collection, type Stored } from '../store/collection'

/** One person's side of a connection. The other person has a record of their own. */
interface ConnectionRecord extends Stored {
  user: string
  other: string
  status: 'pending' | 'requested' | 'connected'
}
export type Status = ConnectionRecord['status'] | undefined

export const connections = new Collection<ConnectionRecord>('connections', { user: 'user', other: 'other', status: 'status' }, [
  ['user', 'status'],
])
