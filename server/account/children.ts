import type { NewEphemeralUserInput } from 'qv-core/graphql/generated/schemaTypes'
import { mergeList } from 'qv-core/rules/merge/mergeRecords'
import { type Context, type Resolvers, withoutTransaction } from '../api/context'
import { ensure } from '../errors'
import { barringGroup, canActFor, isHero } from '../permissions'
import { transaction } from '../store/database'
import { type UserRecord, users } from '../store/records'
import { claimEmail, createAccount, ensureValidHero, isAdult, normalizeEmail, personName, usernameFrom } from './accounts'
import { classCodesOf, createClassCode, deleteOtherClassCodes, guardianByCode, guardianFieldsFrom } from './classCodes'
import { sendConfirmationEmail, sendLoginChangeWarning } from './emails'
import { ensureValidPassword, hashPassword } from './password'
import { createToken } from './session'

const SIBLINGS_MAY_SWITCH = 'feature_sfl_allow_siblings_to_switch_accounts'

function ensureAdult(user: UserRecord) {
  ensure(isAdult(user), 'Please ask your guardian to do this.')
}

/**
 * Guardians can switch to their children, and siblings to each other if their guardian allows it. Anybody who knows a class code can sign
 * up with it, so classmates can only switch on a device where their guardian has logged in.
 */
function canSwitchTo({ user, session }: Pick<Context, 'user' | 'session'>, child: UserRecord | undefined): child is UserRecord {
  if (!child?.guardian || child.accountStatus === 'inactive') return false
  if (isAdult(user)) return child.guardian === user._id
  const areSiblings = !child.guardianCode && !user.guardianCode
  const areClassmates = child.guardianCode === user.guardianCode && session?.guardian === child.guardian
  const maySwitch = users.get(child.guardian)?.featureSets?.includes(SIBLINGS_MAY_SWITCH) === true
  return child.guardian === user.guardian && (areSiblings || areClassmates) && maySwitch
}

function createHero(type: 'child' | 'ephemeral', input: NewEphemeralUserInput | null | undefined, fields: Partial<UserRecord> = {}) {
  const full_name = personName(input?.name) || personName(input?.simple?.name) || 'Hero'
  ensureValidHero({ ...input?.simple, name: full_name })
  return createAccount({
    type,
    username: usernameFrom(full_name),
    profile: { full_name, simple: input?.simple ?? { name: full_name }, avatar: input?.avatar },
    ...fields,
  })
}

const createLogin = ({ _id }: UserRecord, guardian?: string) => ({ token: createToken(_id, { guardian }) })

export const childResolvers: Resolvers = {
  Query: {
    getChildrenAccounts(_, { limit, cursor }, context) {
      if (!context.viewer) return { hasMore: false, results: [] }
      const guardian = context.viewer.guardian ?? context.viewer._id
      const filter = (child: UserRecord) => canSwitchTo(context, child)
      return { ...users.page({ where: { guardian }, order: 'created', limit: limit ?? 100, cursor, filter }), isHeroSwitcher: true }
    },
    validateChildVerificationCode: (_, { code }) => guardianByCode(code) !== undefined,
    guardianOfVerificationCode: (_, { code }) => guardianByCode(code)?.profile.full_name,
    getNumberOfUsersForCode: (_, { code }, { user }) =>
      classCodesOf(user._id).includes(code.trim().toUpperCase())
        ? users.count({ guardianCode: code.trim().toUpperCase(), accountStatus: 'active' })
        : null,
  },

  Mutation: {
    createGuardianUser: withoutTransaction(async (_, { input }, context) => {
      const { guardianUser, retainCurrentEphemeralUserAsChild, sendVerificationEmail, host } = input
      const email = normalizeEmail(guardianUser.email)
      ensureValidPassword(guardianUser.password)
      transaction(() => claimEmail(email))
      const password = await hashPassword(guardianUser.password)
      return transaction(() => {
        claimEmail(email)
        const full_name = personName(guardianUser.profile?.firstName) || usernameFrom()
        const guardian = createAccount({ type: 'guardian', username: usernameFrom(full_name), email, password, profile: { full_name } })
        if (sendVerificationEmail) sendConfirmationEmail(guardian, email, host)
        const { viewer } = context
        if (retainCurrentEphemeralUserAsChild && viewer?.type === 'ephemeral' && isHero(viewer))
          users.update(viewer._id, { type: 'child', guardian: guardian._id })
        return createLogin(guardian)
      })
    }),
    createChildUser(_, { input, childVerificationCode }, { viewer, session }) {
      if (childVerificationCode) {
        const fields = guardianFieldsFrom(childVerificationCode)
        // On a device where the guardian has logged in, the new session counts as opened by them, so that classmates can switch accounts.
        const isOpenedByGuardian = [viewer?._id, session?.guardian].includes(fields.guardian)
        return createLogin(createHero('child', input, fields), isOpenedByGuardian ? fields.guardian : undefined)
      }
      ensure(viewer?.type === 'guardian', 'Only guardians can create heroes. Please sign up as a guardian with another email address.')
      ensure(viewer.isVerified, 'Please verify your email address first.')
      return createLogin(createHero('child', input, { guardian: viewer._id }), viewer._id)
    },
    createEphemeralUser: (_, { input }) => createLogin(createHero('ephemeral', input)),

    loginToChildAccount(_, { input: { childId } }, context) {
      const child = users.get(childId)
      ensure(canSwitchTo(context, child), 'This is not one of your children.')
      const guardian = users.get(child.guardian)
      const group = barringGroup(child)
      ensure(!group, `This hero is in ${group?.profile.full_name}, from which you were removed. Please ask its administrators.`)
      ensure(guardian?.isVerified, 'Verify your email to login as a child.')
      return createLogin(child, guardian._id)
    },

    updateChildPermissions(_, { input: { childId, featureSets }, before }, { user }) {
      ensureAdult(user)
      const child = users.get(childId)
      ensure(child?.guardian && canActFor(user, child), 'This is not one of your children.')
      const merged = before ? mergeList(before, featureSets, child.featureSets ?? []) : featureSets
      return users.update(childId, { featureSets: [...new Set(merged)] })
    },
    updatePermissions(_, { input: { featureSets } }, { user }) {
      ensureAdult(user)
      return users.update(user._id, { featureSets: [...new Set(featureSets)] })
    },
    updateUserChildVerificationCodes(_, { childVerificationCodes: kept, before }, { user }) {
      ensure(user.type === 'guardian', 'Only guardians have sign-up codes.')
      deleteOtherClassCodes(user._id, before ? mergeList(before, kept, classCodesOf(user._id)) : kept)
      return user
    },
    createChildVerificationCode(_, __, { user }) {
      ensure(user.type === 'guardian', 'Only guardians have sign-up codes. Please sign up as a guardian with another email address.')
      ensure(user.isVerified, 'Please verify your email address first.')
      createClassCode(user._id)
      return user
    },

    retainEphemeralUserAsChildAccount(_, { code }, { user }) {
      ensure(user.type === 'ephemeral' && isHero(user), 'This account already belongs to somebody.')
      return users.update(user._id, { type: 'child', ...guardianFieldsFrom(code) })
    },
    claimEphemeralAccount: withoutTransaction(async (_, { email: address, password }, { user }) => {
      ensure(user.type === 'ephemeral', 'This account has already been claimed.')
      ensure(!isHero(user), 'A hero stays with a guardian. Please ask yours to sign up.')
      const email = normalizeEmail(address)
      ensureValidPassword(password)
      transaction(() => claimEmail(email))
      const hash = await hashPassword(password)
      return transaction(() => {
        claimEmail(email)
        ensure(users.get(user._id)?.type === 'ephemeral', 'This account has already been claimed.')
        sendLoginChangeWarning(user, 'An email address and a password were added to your account')
        const claimed = users.update(user._id, { type: 'normal', email, password: hash, isVerified: false })
        sendConfirmationEmail(claimed, email)
        return true
      })
    }),
  },
}
