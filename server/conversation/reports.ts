import type { Resolvers } from '../api/context'
import { findEntity } from '../api/entity'
import { ensure } from '../errors'
import { users } from '../store/records'
import { addViolation } from './violation'

export const reportResolvers: Resolvers = {
  Mutation: {
    reportViolation(_, { input }, { user }) {
      ensure(findEntity(user, input.subjectType, input.subjectId), 'There is nothing to report any more.')
      return addViolation(user, input)
    },
  },
  ViolationReport: {
    subject: ({ subject, subjectType }, _, { viewer }) => findEntity(viewer, subjectType, subject),
    reporter: ({ reporter }) => users.get(reporter),
  },
}
