import type { NotificationTargetInput } from 'qv-core/graphql/generated/schemaTypes'
import { loginLink } from '../account/emails'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { mailText } from '../mail/sendMail'
import { editorsOf } from '../notification/audience'
import { notify } from '../notification/notify'
import { canFindGroup, canSuggestEdits, canViewCard, cardAccess, ensureCanRespond, isGroupAdmin } from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { cards, groups, memberships, type UserRecord, users } from '../store/records'
import { cardHref, findCard, getCard } from './card'
import { setMark } from './marks'

/** The card or group that a user shares, if they can view it. */
function findShared(user: UserRecord, { id, collection }: NotificationTargetInput) {
  const card = collection === 'CONTENT_CARD' ? findCard(id) : undefined
  const group = collection === 'GROUP' ? groups.get(id) : undefined
  if (card && canViewCard(user, card)) return { about: { actor: user, card }, title: card.title, href: cardHref(card) }
  if (group && canFindGroup(user, group)) return { about: { actor: user, group }, title: group.profile.full_name, href: `/g/${group._id}` }
  return undefined
}

const notifyOfShared = defineJob('shown', ({ actorId, target }: { actorId: string; target: NotificationTargetInput }, memberId) => {
  const [user, member] = [users.get(actorId), users.get(memberId)]
  const shared = user && findShared(user, target)
  // Skip members who have no access to the shared card or group, for example because the card belongs to another group.
  if (!shared || !member || !findShared(member, target)) return
  notify('notifyGroupsOfTarget', [memberId], shared.about, {
    subject: mailText`${{ userText: shared.title || null, safeText: 'Something for you' }}`,
    text: mailText`${{ userText: user.profile.full_name, safeText: 'Somebody' }} would like you to see this:\n${loginLink(shared.href, member)}`,
  })
})

/** What readers can do with other people's cards. */
export const actionResolvers: Resolvers = {
  Mutation: {
    followCard(_, { url, unFollow }, { user }) {
      const card = getCard(user, url)
      setMark('follow', user._id, card._id, !unFollow)
      return card
    },
    bookmarkCard(_, { cardUrl, remove }, { user }) {
      const card = getCard(user, cardUrl)
      setMark('bookmark', user._id, card._id, !remove)
      return card
    },
    markCardsReadForLoggedInUser(_, { cardIds }, { user }) {
      for (const { _id } of cards.getAll(cardIds)) setMark('read', user._id, _id)
      return true
    },
    markCardsUnreadForLoggedInUser(_, { cardIds }, { user }) {
      for (const id of cardIds) if (id) setMark('read', user._id, id, false)
      return true
    },

    requestAccessToCard(_, { cardUrl, role, message }, { user }) {
      const card = findCard(cardUrl)
      ensure(card && cardAccess(user, card) !== 'none', 'This no longer exists, or you have no access to it.')
      ensureCanRespond(user, card)
      // Users who can't view the card yet can only request to view it.
      const requestedRole = role === 'admin' && canViewCard(user, card) ? role : 'view'
      setMark('request', user._id, card._id)
      notify('cardAccessRequest', editorsOf(card), { actor: user, card, role: requestedRole, text: message })
      return true
    },
    submitContentEditSuggestion(_, { cardId, text, userId }, { user }) {
      const card = getCard(user, cardId)
      ensure(!userId || userId === user._id, "You can't write on behalf of others.")
      ensure(canSuggestEdits(user, card), 'Suggestions are turned off here.')
      ensureCanRespond(user, card)
      notify('UPDATE', editorsOf(card), { actor: user, card, action: 'suggests a change to', text })
      return true
    },

    notifyGroupsOfTarget(_, { input: { groupIds, target } }, { user }) {
      const chosenGroups = groups.getAll(groupIds ?? [])
      ensure(chosenGroups.length > 0, 'Please choose a group.')
      ensure(
        chosenGroups.every((group) => isGroupAdmin(user, group)),
        'Only administrators of a group can write to its members.',
      )
      ensure(findShared(user, target ?? {}), 'This no longer exists, or you have no access to it.')
      const members = memberships
        .list({ group: chosenGroups.map(({ _id }) => _id), standing: ['admin', 'member'] })
        .map((each) => each.user)
      notifyOfShared({ actorId: user._id, target: target ?? {} }, [...new Set(members)])
      return true
    },
  },
}
