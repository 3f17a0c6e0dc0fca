import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { createToken } from '../../../server/account/session'
import { fillWithSample } from '../../../server/sample'
import { fillWithCrowd } from '../../../server/sample/crowd'
import { settings } from '../../../server/settings'
import { openDatabase } from '../../../server/store/database'
import { users } from '../../../server/store/records'

// Creates the large community if necessary, logs everyone in and writes their ids and tokens to a file.

const DAY = 24 * 60 * 60 * 1000

openDatabase(join(settings.dataFolder, 'quorvane.db'))
await fillWithSample()
fillWithCrowd(settings.crowd)
const people = users.list({}, { order: 'username' }).filter(({ username }) => username?.startsWith('person-'))
// Limits for new accounts from the same network would slow the test down.
for (const { _id } of people) users.update(_id, { created: Date.now() - 7 * DAY })
writeFileSync(process.argv[2]!, JSON.stringify(people.map(({ _id }) => ({ id: _id, token: createToken(_id) }))))
process.exit()
