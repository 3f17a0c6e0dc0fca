import type { NotificationTargetInput } from 'qv-core/graphql/generated/schemaTypes'
import { wayTo } from '../account/letters'
import type { Resolvers } from '../context'
import { forMany } from '../errands'
import { editorsOf } from '../notification/audience'
import { notify } from '../notification/notify'
import { letter } from '../outbox'
import { cards, groups, memberships, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { administersGroup, cardSight, findsGroup, isConfirmed, seesCard, suggestsEdits } from '../rights'
import { cardHref, findCard, seenCard } from './card'
import { mark } from './marks'

/** The card or group that somebody wants to show to others. */
function shown(user: UserRecord, { id, collection }: NotificationTargetInput) {
  const card = collection === 'CONTENT_CARD' ? findCard(id) : undefined
  const group = collection === 'GROUP' ? groups.get(id) : undefined
  if (card && seesCard(user, card)) return { about: { actor: user, card }, title: card.title, href: cardHref(card) }
  if (group && findsGroup(user, group)) return { about: { actor: user, group }, title: group.profile.full_name, href: `/g/${group._id}` }
  return undefined
}

const showTo = forMany('shown', ({ actorId, target }: { actorId: string; target: NotificationTargetInput }, member) => {
  const [user, reader] = [users.get(actorId), users.get(member)]
  const found = user && shown(user, target)
  // In another group it may be closed.
  if (!found || !reader || !shown(reader, target)) return
  notify('notifyGroupsOfTarget', [member], found.about, {
    subject: letter`${{ theirs: found.title || null, ours: 'Something for you' }}`,
    text: letter`${{ theirs: user.profile.full_name, ours: 'Somebody' }} would like you to see this:\n${wayTo(found.href, reader)}`,
  })
})

/** What people do to cards of others. */
export const actionResolvers: Resolvers = {
  Mutation: {
    followCard(_, { url, unFollow }, { user }) {
      const card = seenCard(user, url)
      mark('follow', user._id, card._id, !unFollow)
      return card
    },
    bookmarkCard(_, { cardUrl, remove }, { user }) {
      const card = seenCard(user, cardUrl)
      mark('bookmark', user._id, card._id, !remove)
      return card
    },
    /** Hides the card from the user, and from all readers after three reports from confirmed accounts that are older than the card. */
    flagContent(_, { url, reason }, { user }) {
      const card = seenCard(user, url)
      if (!mark('flag', user._id, card._id)) return card
      // The author needn't know who it was.
      const keepers = editorsOf(card).filter((id) => id !== card.author)
      notify('UPDATE', keepers, { actor: user, card, wish: 'has reported', text: reason })
      // Or three new accounts could hide everything that was ever posted.
      const isOlder = user.created < Date.parse(card.date?.publish ?? '')
      return isConfirmed(user) && isOlder ? cards.update(card._id, { flags: (card.flags ?? 0) + 1 }) : card
    },
    markCardsReadForLoggedInUser(_, { cardIds }, { user }) {
      for (const { _id } of cards.getAll(cardIds)) mark('read', user._id, _id)
      return true
    },
    markCardsUnreadForLoggedInUser(_, { cardIds }, { user }) {
      for (const id of cardIds) if (id) mark('read', user._id, id, false)
      return true
    },

    requestAccessToCard(_, { cardUrl, role, message }, { user }) {
      const card = findCard(cardUrl)
      demand(card && cardSight(user, card) !== 'nothing', 'This no longer exists, or you have no access to it.')
      // Who can't read it yet first wants that, whatever he says.
      const wanted = role === 'admin' && seesCard(user, card) ? role : 'view'
      mark('request', user._id, card._id)
      notify('cardAccessRequest', editorsOf(card), { actor: user, card, role: wanted, text: message })
      return true
    },
    submitContentEditSuggestion(_, { cardId, text, userId }, { user }) {
      const card = seenCard(user, cardId)
      demand(!userId || userId === user._id, "You can't write in the name of others.")
      demand(suggestsEdits(user, card), 'No suggestions are wanted here.')
      notify('UPDATE', editorsOf(card), { actor: user, card, wish: 'suggests a change of', text })
      return true
    },

    notifyGroupsOfTarget(_, { input: { groupIds, target } }, { user }) {
      const asked = groups.getAll(groupIds ?? [])
      demand(asked.length > 0, 'Please choose a group.')
      demand(
        asked.every((group) => administersGroup(user, group)),
        'Only administrators of a group can write to its members.',
      )
      demand(shown(user, target ?? {}), 'This no longer exists, or you have no access to it.')
      const members = memberships.list({ group: asked.map(({ _id }) => _id), standing: ['admin', 'member'] }).map((each) => each.user)
      showTo({ actorId: user._id, target: target ?? {} }, [...new Set(members)])
      return true
    },
  },
}
