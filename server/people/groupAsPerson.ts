import type { GroupRecord, UserRecord } from '../store/records'

/** A group that posts under its own name is shown like a person. */
export const groupAsPerson = ({ _id, profile, created }: GroupRecord): UserRecord => ({ _id, type: 'group', profile, created })
