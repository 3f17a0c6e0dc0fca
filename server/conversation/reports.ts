import type { Resolvers } from '../context'
import { entityFor } from '../entity'
import { pair, users } from '../records'
import { demand } from '../refusal'
import { moment } from '../store/moment'
import { violations } from './violation'

export const reportResolvers: Resolvers = {
  Mutation: {
    reportViolation(_, { input: { subjectId, subjectType, violation, description } }, { user }) {
      demand(entityFor(user, subjectType, subjectId), 'There is nothing to report any more.')
      const _id = pair(subjectId, user._id)
      violations.remove(_id)
      return violations.insert({
        _id,
        subject: subjectId,
        subjectType,
        violation,
        description: description ?? null,
        reporter: user._id,
        createdAt: moment(),
      })
    },
  },
  ViolationReport: {
    subject: ({ subject, subjectType }, _, { viewer }) => entityFor(viewer, subjectType, subject),
    reporter: ({ reporter }) => users.get(reporter),
  },
}
