import type { Collection as Kind, PolicyType } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'

export interface ViolationRecord extends Stored {
  subject: string
  subjectType: Kind
  violation: PolicyType
  description: string | null
  reporter: string
  createdAt: string
}

export const violations = new Collection<ViolationRecord>('violations', { subject: 'subject', createdAt: 'createdAt' })
