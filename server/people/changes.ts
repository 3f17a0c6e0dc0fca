import type { UpdateUserInput } from 'qv-core/graphql/generated/schemaTypes'
import { claimEmail, ensureValidHero, normalizeEmail } from '../account/accounts'
import { sendConfirmationEmail, sendLoginChangeWarning } from '../account/emails'
import { ensureIdentity } from '../account/identity'
import type { Context, Resolvers } from '../api/context'
import { toStoredAlias } from '../card/alias'
import { findCards, visibleCards } from '../card/card'
import { setMark } from '../card/marks'
import { addViolation } from '../conversation/violation'
import { ensure } from '../errors'
import { superAdmins } from '../group/standing'
import { type EditBase, mergeEdits } from '../input/mergeEdits'
import { escapeMarkdown } from '../input/plainText'
import { withoutNulls } from '../input/withoutNulls'
import { deliverReport } from '../notification/notify'
import { canActFor, canUseFeature, isGroupAdmin, isHero } from '../permissions'
import { type GroupRecord, groups, type UserRecord, users } from '../store/records'
import { block, socialActions, updateConnection } from './connections'
import { groupAsPerson } from './groupAsPerson'
import { mergeProfile } from './mergeProfile'
import { syncPushToken } from './pushTokens'
import { setCustomRole, setRole } from './roles'

function getUser(userId: string): UserRecord {
  const person = users.get(userId)
  ensure(person, 'This account no longer exists.')
  return person
}

type ProfileInput = Omit<UpdateUserInput, '_id' | 'email'>

/** The input without changes that the actor may not make: heroes can only change their name if their guardian allows it. */
function allowedChanges(actor: UserRecord, person: UserRecord, input: ProfileInput) {
  if (actor._id !== person._id || canUseFeature(person, 'feature_sfl_edit_name')) return input
  return { ...input, full_name: undefined, simple: input.simple ? { ...input.simple, name: person.profile.simple?.name } : undefined }
}

/** The hero's form changes the name in `simple`, but others see the `full_name`. */
function withVisibleName(person: UserRecord, changes: Partial<Pick<UserRecord, 'profile'>>) {
  const name = changes.profile?.simple?.name
  if (!isHero(person) || name === person.profile.simple?.name) return changes
  return { profile: mergeProfile({ ...person, ...changes }, { full_name: name }) }
}

function updatePerson(context: Context, { _id, email: address, ...sent }: UpdateUserInput, base: EditBase<ProfileInput>): UserRecord {
  const actor = context.user
  // Clients also send question sets without answers. These must not remove stored answers.
  const input: ProfileInput = { ...sent, customFields: sent.customFields?.filter((set) => set?.values?.length) }
  const profileOf = (owner: UserRecord | GroupRecord, { organization, location, ...fields }: ProfileInput) => {
    // These are replaced as a whole. Forms don't send their previous values.
    const replaced = { ...owner, profile: mergeProfile(owner, { organization, location }) }
    return mergeEdits<Pick<typeof owner, '_id' | 'profile'>, ProfileInput>(replaced, {
      user: actor,
      input: fields,
      ...base,
      store: (changed) => ({ profile: mergeProfile(replaced, changed) }),
    })
  }
  const group = groups.get(_id)
  if (group) {
    ensure(isGroupAdmin(actor, group), 'Only administrators of the group can do this.')
    return groupAsPerson(groups.update(_id, profileOf(group, input)))
  }
  const person = getUser(_id)
  ensure(canActFor(actor, person), "You can't change this profile.")
  if (sent.simple) {
    // This turns a guest into a hero. Guests who joined a conversation by its link already know people whom no guardian has approved.
    ensure(isHero(person) || person.type !== 'ephemeral', 'Please claim your account before you create a hero.')
    ensureValidHero(sent.simple)
  }
  const email = normalizeEmail(address)
  const changed = users.update(_id, withVisibleName(person, profileOf(person, allowedChanges(actor, person, input))))
  if (!email || email === person.email) return changed
  // With an email, a hero could log in and get messages without their guardian's knowledge.
  ensure(!isHero(person), 'Heroes have no email address of their own.')
  claimEmail(email, _id)
  const isReplacement = Boolean(person.email && person.isVerified)
  ensureIdentity(
    context,
    `${isReplacement ? 'Once you have confirmed it' : 'From now on'}, you will log in with the email address ${email}.`,
  )
  sendConfirmationEmail(changed, email)
  sendLoginChangeWarning(changed, isReplacement ? 'Your email address is about to change' : 'An email address was added to your account')
  return users.update(_id, isReplacement ? { newEmail: email, newEmailSession: context.session?.id } : { email, isVerified: false })
}

/** Only super admins can act on a report. */
function notifyAdministrators(reporter: UserRecord, person: UserRecord, reason: string | null | undefined) {
  const [reporterName, personName] = [reporter, person].map(({ profile }) => `**${escapeMarkdown(profile.full_name)}**`)
  const admins = superAdmins().filter((id) => id !== person._id)
  deliverReport(reporter, admins, 'adminAnnouncement', {
    target: { collection: 'USER', id: person._id },
    body: `${reporterName} reports ${personName}${reason?.trim() ? `: ${escapeMarkdown(reason.trim())}` : '.'}`,
    link: `/u/${person._id}`,
    key: `${person._id}:${reporter._id}`,
  })
}

export const changeResolvers: Resolvers = {
  Mutation: {
    updateUser: (_, { input, ...base }, context) => updatePerson(context, input, base),
    updateUserSideMenu(_, { input }, { user }) {
      const quickLinks = (input.quickLinks ?? []).map(({ tags, aliases }) => ({
        tags: [...(tags ?? [])],
        aliases: (aliases ?? []).map(toStoredAlias),
      }))
      return users.update(user._id, { sideMenu: { quickLinks } })
    },
    logUserEvent: (_, { input }, { user }) =>
      users.update(user._id, { profile: { ...user.profile, userEvent: { ...user.profile.userEvent, ...withoutNulls<object>(input) } } }),

    followUser(_, { _id, unFollow }, { user }) {
      const person = getUser(_id)
      const actions = socialActions(user, person)
      ensure(unFollow || actions.includes('follow') || actions.includes('unfollow'), "You can't follow this person.")
      setMark('follow', user._id, _id, !unFollow)
      return person
    },
    updateConnection(_, { input: { userId, action } }, { user }) {
      const person = getUser(userId)
      updateConnection(user, person, action)
      return person
    },
    /** Reports a person and, with `block: true`, blocks them. Without it, an earlier block stays. */
    flagUser(_, { _id, reason, block: isBlocked }, { user }) {
      const person = getUser(_id)
      ensure(person._id !== user._id, 'This is you.')
      addViolation(user, { subjectId: _id, subjectType: 'USER', violation: 'QUORVANE_POLICY', description: reason })
      notifyAdministrators(user, person, reason)
      if (isBlocked) block(user, person)
      return person
    },
    unblockUser(_, { _id }, { user }) {
      setMark('block', user._id, _id, false)
      return getUser(_id)
    },
    pledgeToTasks(_, { taskUrls }, { user }) {
      for (const card of visibleCards(user, findCards(taskUrls))) setMark('pledge', user._id, card._id)
      return user
    },

    updateUserRoleForUrl(_, { url, userId, role }, { user }) {
      setRole(user, url, getUser(userId), role)
      return users.get(userId)
    },
    updateCustomUserRoleForUrl(_, { url, userId, role, remove }, { user }) {
      setCustomRole(user, url, getUser(userId), role, remove === true)
      return users.get(userId)
    },

    syncPushToken: (_, { token }, { user, session }) => syncPushToken(user._id, token, session),
  },
}
