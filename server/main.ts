import { join } from 'node:path'
import { serve } from './http/server'
import { settings } from './settings'
import { openDatabase } from './store/database'

openDatabase(join(settings.dataFolder, 'quorvane.db'))
const { port } = await serve()
console.log(`Quorvane is at http://localhost:${port}`)
console.log(`Mail and SMS end at http://localhost:${port}/outbox`)
