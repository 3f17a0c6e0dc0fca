// The sample data is a small community, for servers without an owner. It is created by the mutations of its people, each at its own time:
// `runAs('noor', 'attachedCard', …)`.

import { isPaymentSimulated } from '../settings'
import { transaction } from '../store/database'
import { users } from '../store/records'
import { choosePassword, savePassword } from './accounts'
import { campaigns } from './campaigns'
import { conversations } from './conversations'
import { events } from './events'
import { groupActions } from './groups'
import { shelves } from './library'
import { accountActions, connectionActions } from './people'
import { platform } from './platform'
import { createFilePost, habitActions, posts } from './posts'
import { quest } from './quest'
import { openShop } from './shop'
import { runTimeline } from './timeline'

/** Fills an empty database with the sample data, so that every screen has something to show. */
export async function fillWithSample() {
  if (users.count() > 0) return
  const password = await choosePassword()
  const file = await createFilePost()
  transaction(() => {
    savePassword(password)
    const actions = [
      accountActions(password.hash),
      connectionActions,
      groupActions,
      platform,
      shelves,
      posts,
      file,
      habitActions,
      campaigns,
      events(),
      quest,
      conversations,
    ]
    runTimeline(actions.flat())
  })
  if (isPaymentSimulated()) await openShop()
}
