import { expect, test } from 'vitest'
import { canBeNewsFor, canFindCard } from '../permissions'
import { fillWithSample } from '../sample'
import { openDatabase } from '../store/database'
import { cards, users } from '../store/records'
import { isNewsCard, newsOptions } from './feeds'

test('every post that is news and that the viewer can see is in their feed', async () => {
  openDatabase(':memory:')
  await fillWithSample()
  // The feed's SQL conditions must not exclude any post that the permissions allow.
  const posts = cards.list({ isArchived: false }).filter((card) => !card.thread && isNewsCard(card))
  for (const viewer of [undefined, ...users.list()]) {
    const open = posts.filter((card) => canBeNewsFor(viewer, card) && canFindCard(viewer, card))
    const feed = new Set([...cards.walk(newsOptions(viewer))].map(({ _id }) => _id))
    expect([viewer?.username, ...open.filter(({ _id }) => !feed.has(_id)).map(({ title }) => title)]).toEqual([viewer?.username])
  }
})
