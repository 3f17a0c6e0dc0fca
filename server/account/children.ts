import type { NewEphemeralUserInput } from 'qv-core/graphql/generated/schemaTypes'
import { guessed } from '../brake'
import { inSteps, type Resolvers } from '../context'
import { type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { actsFor, familyOf } from '../rights'
import { createToken } from '../session'
import { transaction } from '../store/database'
import { demandFreeEmail, demandSoundHero, emailAddress, isGrownUp, openAccount, personName, usernameFrom } from './accounts'
import { classCodesOf, guardianWith, isClassCode, setClassCodes } from './classCodes'
import { sendVerifyLetter } from './letters'
import { demandPassword, hashPassword } from './password'

const SIBLINGS_MAY_SWITCH = 'feature_sfl_allow_siblings_to_switch_accounts'

function demandGrownUp(user: UserRecord) {
  demand(isGrownUp(user), 'Please ask your guardian to do this.')
}

/** Whose children a person may switch between: his own, or his siblings where the guardian allows it. */
function guardianOfHeroes(user: UserRecord): UserRecord | undefined {
  if (isGrownUp(user)) return user
  const guardian = users.get(familyOf(user))
  return guardian?.featureSets?.includes(SIBLINGS_MAY_SWITCH) ? guardian : undefined
}

function openHero(type: 'child' | 'ephemeral', input: NewEphemeralUserInput | null | undefined, more: Partial<UserRecord> = {}) {
  const full_name = personName(input?.name) || personName(input?.simple?.name) || 'Hero'
  demandSoundHero({ ...input?.simple, name: full_name })
  return openAccount({
    type,
    username: usernameFrom(full_name),
    profile: { full_name, simple: input?.simple ?? { name: full_name }, avatar: input?.avatar },
    ...more,
  })
}

const loggedIn = ({ _id }: UserRecord) => ({ token: createToken(_id) })

export const childResolvers: Resolvers = {
  Query: {
    getChildrenAccounts(_, { limit, cursor }, { viewer }) {
      const guardian = viewer && guardianOfHeroes(viewer)
      const keep = (child: UserRecord) => child.accountStatus !== 'inactive'
      return guardian
        ? users.page({ where: { guardian: guardian._id }, order: 'created', limit: limit ?? 100, cursor, keep })
        : { hasMore: false, results: [] }
    },
    validateChildVerificationCode: (_, { code }) => guessed(() => isClassCode(code)),
    getNumberOfUsersForCode: (_, { code }, { user }) =>
      classCodesOf(user._id).includes(code.trim().toUpperCase()) ? users.count({ guardianCode: code.trim().toUpperCase() }) : null,
  },

  Mutation: {
    createGuardianUser: inSteps(async (_, { input }, { viewer }) => {
      const { guardianUser, retainCurrentEphemeralUserAsChild, sendVerificationEmail, host } = input
      const email = emailAddress(guardianUser.email)
      demandFreeEmail(email)
      demandPassword(guardianUser.password)
      const password = await hashPassword(guardianUser.password)
      return transaction(() => {
        demandFreeEmail(email)
        const full_name = personName(guardianUser.profile?.firstName) || usernameFrom()
        const guardian = openAccount({ type: 'guardian', username: usernameFrom(full_name), email, password, profile: { full_name } })
        if (sendVerificationEmail) sendVerifyLetter(guardian, email, host)
        if (retainCurrentEphemeralUserAsChild && viewer?.type === 'ephemeral')
          users.update(viewer._id, { type: 'child', guardian: guardian._id })
        return loggedIn(guardian)
      })
    }),
    createChildUser(_, { input, childVerificationCode }, { viewer }) {
      if (childVerificationCode) return loggedIn(openHero('child', input, guardianWith(childVerificationCode)))
      demand(viewer?.type === 'guardian', 'Only guardians make heroes. Please sign up as one, with another e-mail address.')
      demand(viewer.isVerified, 'Please verify your e-mail address first.')
      return loggedIn(openHero('child', input, { guardian: viewer._id }))
    },
    createEphemeralUser: (_, { input }) => loggedIn(openHero('ephemeral', input)),

    loginToChildAccount(_, { input: { childId } }, { user }) {
      const guardian = guardianOfHeroes(user)
      const child = users.get(childId)
      demand(guardian && child?.guardian === guardian._id && child.accountStatus !== 'inactive', 'This is not a child of yours.')
      demand(guardian.isVerified, 'Verify your email to login as a child.')
      return loggedIn(child)
    },

    updateChildPermissions(_, { input: { childId, featureSets } }, { user }) {
      demandGrownUp(user)
      const child = users.get(childId)
      demand(child?.guardian && actsFor(user, child), 'This is not a child of yours.')
      return users.update(childId, { featureSets: [...new Set(featureSets)] })
    },
    updatePermissions(_, { input: { featureSets } }, { user }) {
      demandGrownUp(user)
      return users.update(user._id, { featureSets: [...new Set(featureSets)] })
    },
    updateUserChildVerificationCodes(_, { childVerificationCodes }, { user }) {
      demand(user.type === 'guardian', 'Only guardians have sign-up codes.')
      setClassCodes(user._id, childVerificationCodes)
      return user
    },

    retainEphemeralUserAsChildAccount(_, { code }, { user }) {
      demand(user.type === 'ephemeral', 'This account belongs to somebody already.')
      return users.update(user._id, { type: 'child', ...guardianWith(code) })
    },
    claimEphemeralAccount: inSteps(async (_, { email: address, password }, { user }) => {
      demand(user.type === 'ephemeral', 'This account has been claimed already.')
      const email = emailAddress(address)
      demandFreeEmail(email)
      demandPassword(password)
      const hash = await hashPassword(password)
      return transaction(() => {
        demandFreeEmail(email)
        const claimed = users.update(user._id, { type: 'normal', email, password: hash, isVerified: false })
        sendVerifyLetter(claimed, email)
        return true
      })
    }),
  },
}
