import { expect, test } from 'vitest'
import { cardFixture } from './cardFixture'
import { getCardKind } from './cardKinds'
import { type CardContext, getCardPresentation } from './cardPresentation'

const presentationOf = (changes: object, context: Partial<CardContext> = {}, viewer = { isLoggedIn: true }) => {
  const card = cardFixture({ library_settings: { displaySocialHeaders: null }, ...changes })
  return getCardPresentation(card, getCardKind(card), context, viewer)
}
const active = { active: true }
const chapter = (displaySocialHeaders: boolean | null) => ({ chapterSettings: { displaySocialHeaders } })

test.each<[boolean, string, object, Partial<CardContext>]>([
  [false, 'neither the card nor the chapter has a setting', {}, {}],
  [true, 'the chapter prefers the list view', {}, { chapterSettings: { defaultViewType: 'listview' } }],
  [false, "the chapter doesn't allow the list view", {}, { chapterSettings: { defaultViewType: 'listview', viewTypes: ['fullview'] } }],
  [
    true,
    'the card prefers the list view',
    { library_settings: { defaultViewType: 'listview' } },
    { chapterSettings: { viewTypes: ['fullview'] } },
  ],
  [false, 'the page sets the view', { library_settings: { defaultViewType: 'listview' } }, { viewType: 'fullview' }],
])('isInList is %s when %s', (isInList, _, card, context) => {
  expect(presentationOf(card, context).isInList).toBe(isInList)
})

test.each<[string, object, Partial<CardContext>]>([
  ['NO_VOTING', {}, {}],
  ['SENTIMENT', {}, { voteSettings: { SENTIMENT: active } }],
  ['QUALITY', { reference: { chapterSource: { vote_settings: { QUALITY: active } } } }, {}],
  ['NO_VOTING', {}, { voteSettings: 'none' }],
  ['NO_VOTING', {}, { voteSettings: { QUALITY: { active: false } } }],
  ['RELEVANCE', {}, { voteSettings: { QUALITY: active, RELEVANCE: active } }],
  ['TEXT', { label: { text: 'Done', type: 'PLAIN' } }, {}],
  [
    'SENTIMENT',
    { label: { text: 'Done', type: 'PLAIN' } },
    { chapterSettings: { allowLabels: false }, voteSettings: { SENTIMENT: active } },
  ],
  ['LEADERBOARD', {}, { isLeaderboard: true }],
  ['SENTIMENT', {}, { isLeaderboard: true, isBallot: true }],
  // The heart button already casts the sentiment vote.
  ['NO_VOTING', {}, { chapterSettings: { engagementTypes: ['heart'] }, voteSettings: { SENTIMENT: active } }],
  ['SENTIMENT', {}, { chapterSettings: { engagementTypes: ['heart'] }, isBallot: true }],
  ['NO_VOTING', { type: 'event' }, { voteSettings: { SENTIMENT: active } }],
  ['NO_VOTING', {}, { viewType: 'listview', voteSettings: { SENTIMENT: active } }],
])('the type of vote is %s for %j in the context %j', (voteType, card, context) => {
  expect(presentationOf(card, context).voteType).toBe(voteType)
})

test.each<[boolean, object, Partial<CardContext>]>([
  [true, {}, chapter(null)],
  [true, {}, chapter(true)],
  [false, { library_settings: { displaySocialHeaders: false } }, chapter(true)],
  [false, { library_settings: { displaySocialHeaders: true } }, chapter(false)],
  [true, {}, {}],
  [false, { reference: null }, {}],
  [false, { type: 'event' }, chapter(true)],
])('displaySocialHeader is %s for %j in the context %j', (isShown, card, context) => {
  expect(presentationOf(card, context).displaySocialHeader).toBe(isShown)
})

test.each([
  [false, { type: 'text' }],
  [true, { type: 'text', library_settings: { displaySocialHeaders: false } }],
  [true, { type: 'event' }],
  [true, { type: 'story' }],
])('showsAge is %s for %j', (isShown, card) => {
  expect(presentationOf(card).showsAge).toBe(isShown)
})

test("a card's menu and reaction buttons are hidden from viewers who can't use them", () => {
  expect(presentationOf({}, {}, { isLoggedIn: false }).hideMenu).toBe(true)
  expect(presentationOf({ type: 'postbox' })).toMatchObject({ hideMenu: true, hideEngagement: true })
  expect(presentationOf({ type: 'postbox', loggedInUserCanEdit: true }).hideMenu).toBe(false)
  expect(presentationOf({}, { chapterSettings: { engagementTypes: [] } }).hideEngagement).toBe(true)
  expect(presentationOf({ type: 'header' }).hideEngagement).toBe(true)
  expect(presentationOf({ type: 'header', loggedInUserCanEdit: true })).toMatchObject({ hideMenu: false, hideEngagement: false })
})

test('a reported card is hidden until the viewer reveals it, also in list view', () => {
  const flagged = { defaultHidden: true }
  const hidden = { isFlagged: true, isRow: false, hideMenu: true, hideEngagement: true, displaySocialHeader: false }
  expect(presentationOf(flagged)).toMatchObject(hidden)
  expect(presentationOf(flagged, { viewType: 'listview' })).toMatchObject(hidden)
  const revealed = { isLoggedIn: true, hasRevealed: true }
  expect(presentationOf(flagged, {}, revealed)).toMatchObject({ isFlagged: false, hideMenu: false, displaySocialHeader: true })
})

test.each(['event', 'group', 'votegallery', 'header', 'survey', 'pledge'])(
  'every viewer can open the menu of a card of type %s',
  (type) => {
    expect(presentationOf({ type }).hideMenu).toBe(false)
  },
)

test('link tiles are never shown as rows', () => {
  expect(presentationOf({}, { viewType: 'listview' }).isRow).toBe(true)
  expect(presentationOf({ type: 'linktile' }, { viewType: 'listview' }).isRow).toBe(false)
})

test.each([
  [true, { type: 'image' }],
  [false, { type: 'image', body: 'Look!' }],
  [false, { type: 'link' }],
  [true, { type: 'link', library_settings: { displaySocialHeaders: false } }],
])('hasMenuOnPicture is %s for %j', (isOnPicture, card) => {
  expect(presentationOf(card).hasMenuOnPicture).toBe(isOnPicture)
})
