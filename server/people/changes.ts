import type { UpdateUserInput } from 'qv-core/graphql/generated/schemaTypes'
import { demandFreeEmail, demandSoundHero, emailAddress } from '../account/accounts'
import { sendKeepLetter, sendVerifyLetter } from '../account/letters'
import { isNewcomer } from '../brake'
import { storedAlias } from '../card/alias'
import { findCards, visible } from '../card/card'
import { mark } from '../card/marks'
import type { Resolvers } from '../context'
import { violations } from '../conversation/violation'
import { type Formerly, laidOver } from '../laidOver'
import { deliver } from '../notification/notify'
import { quoted } from '../plainText'
import { presentOnly } from '../presentOnly'
import { type GroupRecord, groups, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { actsFor, administersGroup, isHero, mayUse } from '../rights'
import { moment } from '../store/moment'
import { changedProfile } from './changedProfile'
import { block, socialActions, updateConnection } from './connections'
import { groupAsPerson } from './groupAsPerson'
import { syncPushToken } from './pushTokens'
import { setCustomRole, setRole } from './roles'

function existing(userId: string): UserRecord {
  const person = users.get(userId)
  demand(person, 'This account no longer exists.')
  return person
}

type Sent = Omit<UpdateUserInput, '_id' | 'email'>

/** The changes of somebody's profile that the actor may make; a hero keeps its name unless its guardian lets it choose. */
function allowedChanges(actor: UserRecord, person: UserRecord, sent: Sent) {
  if (actor._id !== person._id || mayUse(person, 'feature_sfl_edit_name')) return sent
  return { ...sent, full_name: undefined, simple: sent.simple ? { ...sent.simple, name: person.profile.simple?.name } : undefined }
}

function updatePerson(actor: UserRecord, { _id, email: address, ...sent }: UpdateUserInput, formerly: Formerly<Sent>): UserRecord {
  // A set without an answer takes none away.
  const input: Sent = { ...sent, customFields: sent.customFields?.filter((set) => set?.values?.length) }
  const profileOf = (owner: UserRecord | GroupRecord, own: Sent) =>
    laidOver<Pick<typeof owner, '_id' | 'profile'>, Sent>(owner, {
      user: actor,
      input: own,
      ...formerly,
      store: (members) => ({ profile: changedProfile(owner, members) }),
    })
  const group = groups.get(_id)
  if (group) {
    demand(administersGroup(actor, group), 'Only administrators of the group can do this.')
    return groupAsPerson(groups.update(_id, profileOf(group, input)))
  }
  const person = existing(_id)
  demand(actsFor(actor, person), 'You may not change this profile.')
  if (sent.simple) {
    // A guest who came by the link to a conversation knows people there; a hero has only those whom its guardian lets near it.
    demand(isHero(person) || person.type !== 'ephemeral', 'Please claim your account before you make a hero.')
    demandSoundHero(sent.simple)
  }
  const email = emailAddress(address)
  const changed = users.update(_id, profileOf(person, allowedChanges(actor, person, input)))
  if (!email || email === person.email) return changed
  // It would be a login that its guardian doesn't know of, and a way past him for letters.
  demand(!isHero(person), 'A hero has no email address of its own.')
  demandFreeEmail(email)
  sendVerifyLetter(changed, email)
  if (!person.email || !person.isVerified) {
    // On the first day it is probably a mistyped address, whose owner mustn't get a link to this account.
    if (person.email && !isNewcomer(person)) sendKeepLetter(changed, person.email)
    return users.update(_id, { email, isVerified: false })
  }
  sendKeepLetter(changed, person.email)
  return users.update(_id, { newEmail: email })
}

/** Nobody else can do anything about a report. */
function tellAdministrators(reporter: UserRecord, person: UserRecord, reason: string | null | undefined) {
  const [who, whom] = [reporter, person].map(({ profile }) => `**${quoted(profile.full_name)}**`)
  const notice = {
    target: { collection: 'USER', id: person._id },
    body: `${who} reports ${whom}${reason?.trim() ? `: ${quoted(reason.trim())}` : '.'}`,
    link: `/u/${person._id}`,
    key: `${person._id}:${reporter._id}`,
  } as const
  for (const { _id } of users.list({ isUserSuperAdmin: true })) if (_id !== person._id) deliver(_id, 'adminAnnouncement', reporter, notice)
}

export const changeResolvers: Resolvers = {
  Mutation: {
    updateUser: (_, { input, ...formerly }, { user }) => updatePerson(user, input, formerly),
    updateUserSideMenu(_, { input }, { user }) {
      const quickLinks = (input.quickLinks ?? []).map(({ tags, aliases }) => ({
        tags: [...(tags ?? [])],
        aliases: (aliases ?? []).map(storedAlias),
      }))
      return users.update(user._id, { sideMenu: { quickLinks } })
    },
    logUserEvent: (_, { input }, { user }) =>
      users.update(user._id, { profile: { ...user.profile, userEvent: { ...user.profile.userEvent, ...presentOnly<object>(input) } } }),

    followUser(_, { _id, unFollow }, { user }) {
      const person = existing(_id)
      const actions = socialActions(user, person)
      demand(unFollow || actions.includes('follow') || actions.includes('unfollow'), "You can't follow this person.")
      mark('follow', user._id, _id, !unFollow)
      return person
    },
    updateConnection(_, { input: { userId, action } }, { user }) {
      const person = existing(userId)
      updateConnection(user, person, action)
      return person
    },
    /** "Don't block" also takes back an earlier block. */
    flagUser(_, { _id, reason, block: isBlocked }, { user }) {
      const person = existing(_id)
      demand(person._id !== user._id, 'This is you.')
      const report = pair(_id, user._id)
      violations.remove(report)
      violations.insert({
        _id: report,
        subject: _id,
        subjectType: 'USER',
        violation: 'QUORVANE_POLICY',
        description: reason ?? null,
        reporter: user._id,
        createdAt: moment(),
      })
      tellAdministrators(user, person, reason)
      if (isBlocked) block(user, person)
      else if (isBlocked === false) mark('block', user._id, _id, false)
      return person
    },
    unblockUser(_, { _id }, { user }) {
      mark('block', user._id, _id, false)
      return existing(_id)
    },
    pledgeToTasks(_, { taskUrls }, { user }) {
      for (const card of visible(user, findCards(taskUrls))) mark('pledge', user._id, card._id)
      return user
    },

    updateUserRoleForUrl(_, { url, userId, role }, { user }) {
      setRole(user, url, existing(userId), role)
      return users.get(userId)
    },
    updateCustomUserRoleForUrl(_, { url, userId, role, remove }, { user }) {
      setCustomRole(user, url, existing(userId), role, remove === true)
      return users.get(userId)
    },

    syncPushToken: (_, { token }, { user }) => syncPushToken(user._id, token),
  },
}
