// The small town that a start without an owner opens, told as what its people do on their screens and when: `does('noor',
// 'attachedCard', …)`.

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

/** Fills an empty database with a small town and its river, so that every screen has something to show. */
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
