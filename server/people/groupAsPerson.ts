import type { GroupRecord, UserRecord } from '../store/records'

/** A group that speaks for itself is shown as a person of that name. */
export const groupAsPerson = ({ _id, profile, created }: GroupRecord): UserRecord => ({ _id, type: 'group', profile, created })
