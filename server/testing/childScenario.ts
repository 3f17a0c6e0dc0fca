import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { runMutation } from '../api/runMutation'
import { tickets } from '../commerce/order'
import { groupChat } from '../conversation/groupChats'
import { threads } from '../conversation/threadRecords'
import { createGroup } from '../group/changes'
import { setStanding } from '../group/standing'
import { fillWithSample } from '../sample'
import { idOf } from '../sample/timeline'
import { openDatabase } from '../store/database'
import { type CardRecord, cards, feedUrl, type GroupRecord, type UserRecord, users } from '../store/records'
import type { ValuePool } from './allOperations'
import { person } from './person'

// The sample data with a child who has used every feature, and strangers who post in the same open group and event. Each text contains its
// author and kind, so that a test can tell where it appears.

const MARKED = /(child|others|one|other)words([a-z]+)/gi

type Speaker = 'child' | 'others' | 'one' | 'other'

/** The kinds of the speaker's marked texts in a result, without texts that were part of the request. */
export const markedIn = (result: string, by: Speaker, request: string) => [
  ...new Set(
    [...result.matchAll(MARKED)].flatMap(([text, author, kind]) => (author!.toLowerCase() === by && !request.includes(text) ? kind! : [])),
  ),
]

type Mutations = FieldArguments['Mutation']

export interface ChildScenario {
  child: string
  guardian: string
  /** Shares a closed group with the child. */
  classmate: string
  /** People without a connection to the child. Some have bought a ticket for the same event, or joined the same open group. */
  strangers: Record<string, string | undefined>
  places: GroupRecord[]
}

/** Makes a person use every feature that brings text, pictures or links to others. Whatever they aren't allowed to do is skipped. */
export function sayEverywhere(_id: string, by: Speaker, places: { channel: string; group: GroupRecord }[]) {
  const mark = (kind: string) => `${by}words${kind}`
  const picture = (kind: string) => `/images/${mark(kind)}.png`
  const link = (kind: string) => `https://${mark(kind)}.example/`
  const tryMutation = <Kind extends keyof Mutations>(kind: Kind, args: Mutations[Kind]): string => {
    try {
      return runMutation(_id, kind, args)?._id ?? ''
    } catch {
      return ''
    }
  }
  const location = { formatted_address: mark('address'), city: mark('city') }
  const eventDetails = { startTime: '2030-01-01T10:00:00Z', eventLocationSettings: { type: 'in_person', location } } as const

  const { avatar, simple } = users.get(_id)!.profile
  tryMutation('updateUser', {
    input: {
      _id,
      full_name: mark('name'),
      nickname: mark('nickname'),
      short_bio: mark('bio'),
      full_bio: mark('fullbio'),
      location,
      picture: picture('picture'),
      coverPhoto: picture('cover'),
      website: link('website'),
      facebookProfile: link('facebook'),
      ...(simple && { avatar, simple: { name: mark('heroname'), age: 7 } }),
    },
  })
  tryMutation('addOrganization', { input: { name: mark('organization') } })
  tryMutation('createTag', { input: { label: mark('tag') } })
  tryMutation('createRainbowRoad', { input: { type: 'rainbow_road', title: mark('road'), description: mark('roadtext') } })
  for (const { channel, group } of [...places, { channel: feedUrl(_id), group: undefined }]) {
    for (const type of ['text', 'image', 'link', 'event', 'survey', 'posting', 'pledge'])
      tryMutation('attachedCard', {
        input: {
          parentUrl: channel,
          type,
          title: mark(`${type}title`),
          body: mark(`${type}body`),
          description: mark(`${type}description`),
          mediaThumb: picture(`${type}picture`),
          link: link(`${type}link`),
          ...(type === 'event' && { eventOverviewDetails: eventDetails }),
        },
      })
    const chat = group && groupChat(group, 'OFFICIAL_GROUP_CHAT')
    if (chat) tryMutation('addMessage', { input: { threadId: chat._id, text: mark('message') } })
  }
  // Posts by others: public ones, and those in groups that both sides belong to.
  const posts = [
    ...cards.list({ url: ['moonlight-paddle', 'sky-forge', 'a-kite'] }),
    ...places.flatMap(({ group }) => cards.list({ shelf: group.shelf })),
  ]
  for (const { _id: cardId, url, type, pledgeItems } of posts) {
    tryMutation('addComment', { input: { streamId: url, body: mark(`commentbelow${type.replace('_', '')}`) } })
    tryMutation('addCardVote', { input: { cardId, type: 'SENTIMENT', positive: true } })
    tryMutation('followCard', { url })
    if (type === 'event') tryMutation('rsvpToEvent', { cardUrl: url, status: 'GOING' })
    const pledgeId = pledgeItems?.pledgeKeys[0]?._id
    if (pledgeId)
      tryMutation('addPledge', { input: { url, pledgeId, supplement: { note: mark('pledgenote'), image: picture('pledgepicture') } } })
    if (type === 'posting') tryMutation('applyToPosting', { input: { url } })
  }
}

export const channelIn = (group: GroupRecord) => ({ group, channel: cards.first({ shelf: group.shelf ?? '', subtype: 'DASHBOARD' })!.url })

/** Posts by a third person, to which both sides can respond. */
export function postAround(author: UserRecord, places: { channel: string }[]) {
  for (const { channel } of places)
    for (const type of ['text', 'event', 'posting', 'pledge'])
      runMutation(author._id, 'attachedCard', {
        input: {
          parentUrl: channel,
          type,
          title: 'From Ruth',
          pledgeItems: type === 'pledge' ? { pledge_key: [{ label: 'Swim' }] } : undefined,
        },
      })
}

/** Values for query variables: the people, their groups, and what they have posted. */
export function valuesAbout(people: string[], places: GroupRecord[], ids: string[]): ValuePool[] {
  const groupIds = places.map(({ _id }) => _id)
  const isTheirs = (card: CardRecord) =>
    card.type === 'rainbow_road' || card.url === 'moonlight-paddle' || /words|From Ruth/.test(JSON.stringify(card))
  const shown = [
    ...new Map(
      cards
        .list()
        .filter(isTheirs)
        .map((card) => [`${card.type} ${card.shelf} ${card.author}`, card]),
    ).values(),
  ]
  return [
    [/threadId/i, threads.list().map(({ _id }) => _id)],
    [/^(cursor|\w+Cursor|sortType|filter|language|targetLanguage|paymentType|status|statuses|locationType|\w*[cC]ode|email)$/, []],
    [/^(searchQuery|text|userQuery|cardQuery)$/, ['words', 'a', '']],
    [/^(types|subtypes|subTypes|cardTypes)$/, ['text', 'event', 'posting', 'pledge']],
    [/^(birthday|startDate|endDate|expiry)$/, ['2030-01-01']],
    [/group|eventId|templateId/i, groupIds],
    [/user|author|owner|participants|childId/i, people],
    [/^(_id|id|ids|cardI[dD]|cardIds|subjectId|targets|\w+Id)$/, [...people, ...groupIds, ...shown.map(({ _id }) => _id), ...ids]],
    [/url|parent|stream|subscription|following|cardAggregation/i, [...people.map(feedUrl), ...shown.map(({ url }) => url), ...groupIds]],
  ]
}

export async function openChildScenario(): Promise<ChildScenario> {
  openDatabase(':memory:')
  await fillWithSample()
  const [ruth, guardian] = [users.get(idOf('ruth'))!, users.get(idOf('lena'))!]
  const hero = (name: string, more: Partial<UserRecord>) =>
    person(name, {
      type: 'child',
      featureSets: ['feature_sfl_share_photos', 'feature_sfl_edit_name'],
      profile: { full_name: name, simple: { name, age: 7 } },
      ...more,
    })
  const child = hero('Childwordsfirstname', { guardian: guardian._id })
  const classmate = hero('Otto', { guardian: person('Gwen', { type: 'guardian' })._id })
  const [passerBy, fellow, unwanted] = ['Passer By', 'Fellow', 'Unwanted'].map((name) => person(name)._id)
  runMutation(guardian._id, 'flagUser', { _id: unwanted!, block: true })

  const settings = { protectionLevel: 'public', groupChatroom: true, recommendations: true } as const
  const closed = { protectionLevel: 'private', approvalRequired: true, groupChatroom: true } as const
  const fair = createGroup(ruth, { name: 'Fair', settings })
  const owls = createGroup(ruth, { name: 'Owls', settings: closed })
  const show = createGroup(ruth, { name: 'Show', subtype: 'event', settings, eventOverviewDetails: { startTime: '2030-01-01T10:00:00Z' } })
  const ticket = { order: '', product: '', group: show._id, owner: fellow!, purchaser: fellow!, transferToken: null }
  tickets.insert(ticket)
  const transferred = tickets.insert({ ...ticket, owner: guardian._id, purchaser: guardian._id, transferToken: 'token' })
  runMutation(child._id, 'claimProductInstance', { productInstanceId: transferred._id, token: 'token' })
  for (const [group, ...people] of [
    [fair, fellow!, unwanted!],
    [show, fellow!],
    [owls, classmate._id, guardian._id, unwanted!],
  ] as const)
    for (const _id of [child._id, ...people]) setStanding(group, _id, 'member')

  const open = [fair, show].map(channelIn)
  postAround(ruth, [...open, channelIn(owls)])
  sayEverywhere(child._id, 'child', [...open, channelIn(owls)])
  for (const _id of [passerBy!, fellow!]) sayEverywhere(_id, 'others', open)
  return {
    child: child._id,
    guardian: guardian._id,
    classmate: classmate._id,
    places: [fair, show, owls],
    strangers: {
      'a visitor': undefined,
      'a stranger': passerBy,
      'a stranger in the same groups and events': fellow,
      'a person blocked by the guardian': unwanted,
    },
  }
}
