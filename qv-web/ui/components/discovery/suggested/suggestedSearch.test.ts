import type { TFunction } from 'i18next'
import { expect, test } from 'vitest'
import type { Group } from '../../group/group'
import { formatSearchResult, type SuggestedEntity } from './formatSearchResult'
import { getTabFilter } from './suggestedSearchTabs'
import { getSuggestions } from './suggestions'

const t = ((key: string, text?: string) => text ?? key) as TFunction

const group = (_id: string, ...channels: string[]) =>
  ({
    __typename: 'Group',
    _id,
    profile: { full_name: _id },
    channelsBook: { children: channels.map((url) => ({ __typename: 'ContentCard', _id: `id ${url}`, url })) },
  }) as Group

const idsOf = (entities: SuggestedEntity[]) => entities.map(({ _id }) => _id)

test("groups and channels that are already chosen aren't suggested again, but the other channels of a chosen group are", () => {
  const chosen = [{ url: 'river' }, { url: 'walks' }, undefined, { url: null }]
  const { Groups, Channels } = getSuggestions({ groups: [group('river', 'news', 'walks'), group('birds')] }, chosen)
  expect([idsOf(Groups), idsOf(Channels)]).toEqual([['birds'], ['id news']])
  expect(formatSearchResult(Channels[0], t)).toMatchObject({ resultType: 'Channel', reference: 'river' })
})

test('at most eleven groups and eleven channels are suggested, and only channels of these groups', () => {
  const many = Array.from({ length: 12 }, (_, index) => `${index}`)
  expect(getSuggestions({ groups: [group('all', ...many)] }, []).Channels).toHaveLength(11)
  const { Groups, Channels } = getSuggestions({ groups: [...many.map((_id) => group(_id)), group('last', 'unseen')] }, [])
  expect([Groups.length, Channels.length]).toEqual([11, 0])
})

test('the "All" tab searches all offered types', () => {
  expect(getTabFilter('All', ['All', 'Channels', 'Groups', 'Profiles'])).toEqual(['COLLECTION', 'GROUP', 'USER'])
  expect(getTabFilter('Groups', ['All', 'Groups'])).toEqual(['GROUP'])
})

const post = (displaySocialHeaders: boolean) => ({
  __typename: 'ContentCard',
  type: 'text',
  body: 'Hello',
  author: { profile: { full_name: 'Noor' } },
  library_settings: { displaySocialHeaders },
  reference: { chapterSource: { library_settings: { displaySocialHeaders: true } }, groupSource: { profile: { full_name: 'River' } } },
})

test.each([
  [{ resultType: 'Profile', title: 'Noor' }, 'a person', { __typename: 'User', profile: { full_name: 'Noor' } }],
  [{ resultType: 'Post', title: 'Hello', reference: 'River', author: 'Noor' }, 'a post', post(true)],
  [{ author: '' }, 'an anonymous post', post(false)],
  [
    { resultType: 'Channel', title: 'News', reference: 'Channels' },
    'a channel',
    { __typename: 'ContentCard', type: 'chapter', title: 'News', reference: { bookSource: { title: 'Channels' } } },
  ],
  [false, 'a group without a name', { __typename: 'Group', profile: {} }],
  [false, 'a message', { __typename: 'Message' }],
])('formatSearchResult returns %j for %s', (result, _, entity) => {
  expect(formatSearchResult(entity as SuggestedEntity, t)).toEqual(result && expect.objectContaining(result))
})
