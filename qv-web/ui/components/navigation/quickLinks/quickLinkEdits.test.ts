import { expect, test } from 'vitest'
import { editHomeLink, editQuickLinks, type QuickLinks, toAlias, toQuickLinksInput } from './quickLinkEdits'

const link = (url: string) => ({ title: url.toUpperCase(), url, type: 'channel' })

/** "a|b c" is the pinned link a, followed by b and c; "_" is an empty slot. */
function parse(text: string): QuickLinks {
  const [home, links] = text.split('|')
  return {
    homeLink: home ? link(home) : undefined,
    quickLinks: links ? links.split(' ').map((url) => (url === '_' ? null : link(url))) : undefined,
  }
}
const format = (links: QuickLinks) =>
  toQuickLinksInput(links)
    .map(({ tags, aliases }) => `${tags}: ${aliases?.map((alias) => alias.url).join(' ')}`)
    .join(', ')

const x = link('x')

test.each([
  ['a|b', editHomeLink.put(x), 'home: x, links: b'],
  ['|b', editHomeLink.put(x), 'home: x, links: b'],
  ['a|b', editHomeLink.remove, 'links: b'],
  ['a|b c', editHomeLink.unpin, 'links: b c a'],
  ['a|', editHomeLink.unpin, 'links: a'],
  ['a|b', editQuickLinks.add(x), 'home: a, links: b x'],
  ['|', editQuickLinks.add(x), 'links: x'],
  ['|b c d', editQuickLinks.replace(x, 2), 'links: b c x'],
  ['|b', editQuickLinks.replace(x, 5), 'links: b x'],
  ['|', editQuickLinks.replace(x, 0), 'links: x'],
  ['|_ b c', editQuickLinks.remove(1), 'links: c'],
  ['a|', editQuickLinks.remove(0), 'home: a'],
  ['a|b c d', editQuickLinks.pin(1), 'home: c, links: b d a'],
  ['|b', editQuickLinks.pin(0), 'home: b, links: '],
  ['|b', editQuickLinks.pin(4), 'links: b'],
])('editing the quick links "%s"', (before, edit, after) => expect(format(edit(parse(before)))).toBe(after))

test("users and threads become links, comments and cards without a URL don't", () => {
  expect(toAlias({ __typename: 'User', _id: '1', profile: { full_name: 'Anna' } })).toEqual({ title: 'Anna', url: '1', type: 'alias_user' })
  expect(toAlias({ __typename: 'MessageThread', _id: '2' })).toEqual({ title: 'MessageThread', url: '2', type: 'alias_message_thread' })
  expect(toAlias({ __typename: 'ContentCard', _id: '3', type: 'channel', title: 'News' })).toBeUndefined()
  expect(toAlias({ __typename: 'Comment', _id: '4' })).toBeUndefined()
})
