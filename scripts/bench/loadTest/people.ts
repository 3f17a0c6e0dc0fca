import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { createToken } from '../../../server/account/session'
import { fillWithSample } from '../../../server/sample'
import { fillWithCrowd } from '../../../server/sample/crowd'
import { settings } from '../../../server/settings'
import { openDatabase } from '../../../server/store/database'
import { users } from '../../../server/store/records'

// Makes the large community, unless it is there; logs in everybody, and writes ids and tokens into a file.

const DAY = 24 * 60 * 60 * 1000

openDatabase(join(settings.dataFolder, 'quorvane.db'))
await fillWithSample()
fillWithCrowd(settings.crowd)
const people = users.list({}, { order: 'username' }).filter(({ username }) => username?.startsWith('person-'))
// Newcomers would wait for each other, as all who come from one place do on their first day.
for (const { _id } of people) users.update(_id, { created: Date.now() - 7 * DAY })
writeFileSync(process.argv[2]!, JSON.stringify(people.map(({ _id }) => ({ id: _id, token: createToken(_id) }))))
process.exit()
