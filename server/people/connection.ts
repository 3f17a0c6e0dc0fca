import { Collection, type Stored } from '../store/collection'

/** How one person stands towards another. Both have a record, each with his own view. */
interface ConnectionRecord extends Stored {
  user: string
  other: string
  status: 'pending' | 'requested' | 'connected'
}
export type Status = ConnectionRecord['status'] | undefined

export const connections = new Collection<ConnectionRecord>('connections', { user: 'user', other: 'other', status: 'status' }, [
  ['user', 'status'],
])
