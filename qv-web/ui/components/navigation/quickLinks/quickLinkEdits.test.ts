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
  ['setting the pinned link', 'a|b', 'home: x, links: b', editHomeLink.put(x)],
  ['setting the pinned link', '|b', 'home: x, links: b', editHomeLink.put(x)],
  ['removing the pinned link', 'a|b', 'links: b', editHomeLink.remove],
  ['unpinning', 'a|b c', 'links: b c a', editHomeLink.unpin],
  ['unpinning', 'a|', 'links: a', editHomeLink.unpin],
  ['adding a link', 'a|b', 'home: a, links: b x', editQuickLinks.add(x)],
  ['adding a link', '|', 'links: x', editQuickLinks.add(x)],
  ['replacing the link at index 2', '|b c d', 'links: b c x', editQuickLinks.replace(x, 2)],
  ['replacing the link at index 5', '|b', 'links: b x', editQuickLinks.replace(x, 5)],
  ['replacing the link at index 0', '|', 'links: x', editQuickLinks.replace(x, 0)],
  ['removing the link at index 1', '|_ b c', 'links: c', editQuickLinks.remove(1)],
  ['removing the link at index 0', 'a|', 'home: a', editQuickLinks.remove(0)],
  ['pinning the link at index 1', 'a|b c d', 'home: c, links: b d a', editQuickLinks.pin(1)],
  ['pinning the link at index 0', '|b', 'home: b, links: ', editQuickLinks.pin(0)],
  ['pinning the link at index 4', '|b', 'links: b', editQuickLinks.pin(4)],
])('%s changes the quick links "%s" to "%s"', (_name, before, after, edit) => expect(format(edit(parse(before)))).toBe(after))

test("users and conversations can become quick links, comments and cards without a URL can't", () => {
  expect(toAlias({ __typename: 'User', _id: '1', profile: { full_name: 'Anna' } })).toEqual({ title: 'Anna', url: '1', type: 'alias_user' })
  expect(toAlias({ __typename: 'MessageThread', _id: '2' })).toEqual({ title: 'MessageThread', url: '2', type: 'alias_message_thread' })
  expect(toAlias({ __typename: 'ContentCard', _id: '3', type: 'channel', title: 'News' })).toBeUndefined()
  expect(toAlias({ __typename: 'Comment', _id: '4' })).toBeUndefined()
})
