import type { NewEphemeralUserInput } from 'qv-core/graphql/generated/schemaTypes'
import { inSteps, type Resolvers } from '../context'
import { type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { actsFor, familyOf, isHero } from '../rights'
import { createToken } from '../session'
import { transaction } from '../store/database'
import { demandFreeEmail, demandSoundHero, emailAddress, isGrownUp, openAccount, personName, usernameFrom } from './accounts'
import { broughtBy, classCodesOf, guardianWith, keepClassCodes, makeClassCode } from './classCodes'
import { sendVerifyLetter } from './letters'
import { demandPassword, hashPassword } from './password'

const SIBLINGS_MAY_SWITCH = 'feature_sfl_allow_siblings_to_switch_accounts'

function demandGrownUp(user: UserRecord) {
  demand(isGrownUp(user), 'Please ask your guardian to do this.')
}

/** A guardian plays as his children, and siblings as one another where he allows it. Who came with a code is no sibling. */
function playsAs(user: UserRecord, child: UserRecord | undefined): child is UserRecord {
  if (!child?.guardian || child.accountStatus === 'inactive') return false
  if (isGrownUp(user)) return child.guardian === user._id
  const guardian = users.get(familyOf(child))
  return familyOf(user) === guardian?._id && guardian?.featureSets?.includes(SIBLINGS_MAY_SWITCH) === true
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

const loggedIn = ({ _id }: UserRecord, guardian?: string) => ({ token: createToken(_id, { guardian }) })

export const childResolvers: Resolvers = {
  Query: {
    getChildrenAccounts(_, { limit, cursor }, { viewer }) {
      if (!viewer) return { hasMore: false, results: [] }
      const guardian = viewer.guardian ?? viewer._id
      return users.page({ where: { guardian }, order: 'created', limit: limit ?? 100, cursor, keep: (child) => playsAs(viewer, child) })
    },
    validateChildVerificationCode: (_, { code }) => guardianWith(code) !== undefined,
    guardianOfVerificationCode: (_, { code }) => guardianWith(code)?.profile.full_name,
    getNumberOfUsersForCode: (_, { code }, { user }) =>
      classCodesOf(user._id).includes(code.trim().toUpperCase()) ? users.count({ guardianCode: code.trim().toUpperCase() }) : null,
  },

  Mutation: {
    createGuardianUser: inSteps(async (_, { input }, context) => {
      const { guardianUser, retainCurrentEphemeralUserAsChild, sendVerificationEmail, host } = input
      const email = emailAddress(guardianUser.email)
      demandPassword(guardianUser.password)
      demandFreeEmail(email)
      const password = await hashPassword(guardianUser.password)
      return transaction(() => {
        demandFreeEmail(email)
        const full_name = personName(guardianUser.profile?.firstName) || usernameFrom()
        const guardian = openAccount({ type: 'guardian', username: usernameFrom(full_name), email, password, profile: { full_name } })
        if (sendVerificationEmail) sendVerifyLetter(guardian, email, host)
        const { viewer } = context
        if (retainCurrentEphemeralUserAsChild && viewer?.type === 'ephemeral' && isHero(viewer))
          users.update(viewer._id, { type: 'child', guardian: guardian._id })
        return loggedIn(guardian)
      })
    }),
    createChildUser(_, { input, childVerificationCode }, { viewer }) {
      if (childVerificationCode) return loggedIn(openHero('child', input, broughtBy(childVerificationCode)))
      demand(viewer?.type === 'guardian', 'Only guardians make heroes. Please sign up as one, with another email address.')
      demand(viewer.isVerified, 'Please verify your email address first.')
      return loggedIn(openHero('child', input, { guardian: viewer._id }), viewer._id)
    },
    createEphemeralUser: (_, { input }) => loggedIn(openHero('ephemeral', input)),

    loginToChildAccount(_, { input: { childId } }, { user }) {
      const child = users.get(childId)
      demand(playsAs(user, child), 'This is not a child of yours.')
      const guardian = users.get(child.guardian)
      demand(guardian?.isVerified, 'Verify your email to login as a child.')
      return loggedIn(child, guardian._id)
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
      keepClassCodes(user._id, childVerificationCodes)
      return user
    },
    createChildVerificationCode(_, __, { user }) {
      demand(user.type === 'guardian', 'Only guardians have sign-up codes.')
      demand(user.isVerified, 'Please verify your email address first.')
      makeClassCode(user._id)
      return user
    },

    retainEphemeralUserAsChildAccount(_, { code }, { user }) {
      demand(user.type === 'ephemeral' && isHero(user), 'This account belongs to somebody already.')
      return users.update(user._id, { type: 'child', ...broughtBy(code) })
    },
    claimEphemeralAccount: inSteps(async (_, { email: address, password }, { user }) => {
      demand(user.type === 'ephemeral', 'This account has been claimed already.')
      demand(!isHero(user), 'A hero stays with a guardian. Please ask yours to sign up.')
      const email = emailAddress(address)
      demandPassword(password)
      demandFreeEmail(email)
      const hash = await hashPassword(password)
      return transaction(() => {
        demandFreeEmail(email)
        demand(users.get(user._id)?.type === 'ephemeral', 'This account has been claimed already.')
        const claimed = users.update(user._id, { type: 'normal', email, password: hash, isVerified: false })
        sendVerifyLetter(claimed, email)
        return true
      })
    }),
  },
}
