import { join } from 'node:path'
import { followTime } from './commerce/localClock'
import { serve } from './http/server'
import { settings } from './settings'
import { openDatabase } from './store/database'

openDatabase(join(settings.dataFolder, 'quorvane.db'))
followTime()
const { port } = await serve()
console.log(`Quorvane is at http://localhost:${port}`)
console.log(`Mail and SMS end at http://localhost:${port}/outbox`)
console.log(`Subscriptions are paid at http://localhost:${port}/payments`)
