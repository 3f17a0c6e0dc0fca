import { chmodSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { followTime } from './commerce/localClock'
import { serve } from './http/server'
import { Refusal } from './refusal'
import { fillWithSample } from './sample'
import { sampleAccounts } from './sample/accounts'
import { fillWithCrowd } from './sample/crowd'
import { giveUp, settings } from './settings'
import { claimFolder, openDatabase } from './store/database'

// What people tell this server is for no other user of the machine.
process.umask(0o077)

async function start() {
  const { dataFolder } = settings
  claimFolder(dataFolder)
  openDatabase(join(dataFolder, 'quorvane.db'))
  // An earlier version left them open.
  for (const name of readdirSync(dataFolder)) if (/^(quorvane\.db|files)/.test(name)) chmodSync(join(dataFolder, name), 0o700)
  await fillWithSample()
  if (settings.crowd) fillWithCrowd(settings.crowd)
  const { port } = await serve()
  followTime()
  console.log(
    [
      `Quorvane is at http://localhost:${port}`,
      `Mail and SMS end at http://localhost:${port}/outbox`,
      `Subscriptions are paid at http://localhost:${port}/payments`,
      ...sampleAccounts(),
    ].join('\n'),
  )
}

/** What whoever starts the server can do something about; everything else is ours to mend. */
function sentenceFor(error: unknown): string | undefined {
  const { code = '', message } = error as NodeJS.ErrnoException
  const { dataFolder, host, port } = settings
  if (error instanceof Refusal) return message
  if (code === 'EADDRINUSE') return `Port ${port} is in use. Another one is chosen with PORT=${port + 1}.`
  if (/^(EADDRNOTAVAIL|ENOTFOUND)$/.test(code) || (code === 'EACCES' && /listen/.test(message)))
    return `The server can't listen at ${host}, port ${port}.`
  if (code === 'SQLITE_BUSY') return `The data folder ${dataFolder} is in use by another server.`
  if (/^SQLITE_(NOTADB|CORRUPT)/.test(code)) return `The data in ${dataFolder} is damaged. Please bring back a copy of it.`
  if (/^(EACCES|EPERM|EROFS|EEXIST|ENOTDIR|ENOSPC)$/.test(code) || /readonly|ConnectionFailed|disk is full/.test(message))
    return `The data folder ${dataFolder} can't be written.`
  return undefined
}

await start().catch((error) => {
  const sentence = sentenceFor(error)
  if (!sentence) throw error
  giveUp(sentence)
})
