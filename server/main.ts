import { join } from 'node:path'
import { followTime } from './commerce/localClock'
import { serve } from './http/server'
import { fillWithSample } from './sample'
import { sampleAccounts } from './sample/accounts'
import { fillWithCrowd } from './sample/crowd'
import { settings } from './settings'
import { openDatabase } from './store/database'

openDatabase(join(settings.dataFolder, 'quorvane.db'))
await fillWithSample()
if (settings.crowd) fillWithCrowd(settings.crowd)
followTime()
const { port } = await serve()
console.log(
  [
    `Quorvane is at http://localhost:${port}`,
    `Mail and SMS end at http://localhost:${port}/outbox`,
    `Subscriptions are paid at http://localhost:${port}/payments`,
    ...sampleAccounts(),
  ].join('\n'),
)
