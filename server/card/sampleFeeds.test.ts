import { expect, test } from 'vitest'
import { cards, users } from '../records'
import { findsCard, mayBeNewsFor } from '../rights'
import { fillWithSample } from '../sample'
import { openDatabase } from '../store/database'
import { isNewsCard, news } from './feeds'

test('every post that is news and that the viewer can see is in their feed', async () => {
  openDatabase(':memory:')
  await fillWithSample()
  // The database query has to agree with the permissions.
  const posts = cards.list({ isArchived: false }).filter((card) => !card.thread && isNewsCard(card))
  for (const viewer of [undefined, ...users.list()]) {
    const open = posts.filter((card) => mayBeNewsFor(viewer, card) && findsCard(viewer, card))
    const shown = new Set([...cards.walk(news(viewer))].map(({ _id }) => _id))
    expect([viewer?.username, ...open.filter(({ _id }) => !shown.has(_id)).map(({ title }) => title)]).toEqual([viewer?.username])
  }
})
