import type { Resolvers } from '../api/context'
import { findEntity } from '../api/entity'
import { ensure } from '../errors'
import { pairId, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { violations } from './violation'

export const reportResolvers: Resolvers = {
  Mutation: {
    reportViolation(_, { input: { subjectId, subjectType, violation, description } }, { user }) {
      ensure(findEntity(user, subjectType, subjectId), 'There is nothing to report any more.')
      const _id = pairId(subjectId, user._id)
      violations.remove(_id)
      return violations.insert({
        _id,
        subject: subjectId,
        subjectType,
        violation,
        description: description ?? null,
        reporter: user._id,
        createdAt: timestamp(),
      })
    },
  },
  ViolationReport: {
    subject: ({ subject, subjectType }, _, { viewer }) => findEntity(viewer, subjectType, subject),
    reporter: ({ reporter }) => users.get(reporter),
  },
}
