// The sample data is a small community, for servers without an owner. It is created by the mutations of its people, each at its own time:
// `runAs('noor', 'attachedCard', …)`.

import { isPaymentSimulated } from '../settings'
import { transaction } from '../store/database'
import { users } from '../store/records'
import { choosePassword, keepPassword } from './accounts'
import { campaigns } from './campaigns'
import { events } from './events'
import { foundings } from './groups'
import { shelves } from './library'
import { arrivals, friendships } from './people'
import { platform } from './platform'
import { habits, phTable, posts } from './posts'
import { quest } from './quest'
import { openShop } from './shop'
import { talks } from './talks'
import { runTimeline } from './timeline'

/** Fills an empty database with the sample data, so that every screen has something to show. */
export async function fillWithSample() {
  if (users.count() > 0) return
  const password = await choosePassword()
  const file = await phTable()
  transaction(() => {
    keepPassword(password)
    const lives = [
      arrivals(password.hash),
      friendships,
      foundings,
      platform,
      shelves,
      posts,
      file,
      habits,
      campaigns,
      events(),
      quest,
      talks,
    ]
    runTimeline(lives.flat())
  })
  if (isPaymentSimulated()) await openShop()
}
