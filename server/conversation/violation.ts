import type { Collection as Kind, PolicyType, ViolationReportInput } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'
import { pairId, type UserRecord } from '../store/records'
import { timestamp } from '../store/timestamp'

export interface ViolationRecord extends Stored {
  subject: string
  subjectType: Kind
  violation: PolicyType
  description: string | null
  reporter: string
  createdAt: string
}

export const violations = new Collection<ViolationRecord>('violations', { subject: 'subject', createdAt: 'createdAt' })

/** Stores a report. It replaces an earlier one by the same user. */
export function addViolation(user: UserRecord, { subjectId: subject, description, ...report }: ViolationReportInput) {
  const _id = pairId(subject, user._id)
  violations.remove(_id)
  return violations.insert({
    ...report,
    _id,
    subject,
    description: description ?? null,
    reporter: user._id,
    createdAt: timestamp(),
  })
}
