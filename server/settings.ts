import { resolve } from 'node:path'

const env = process.env
const crowd = Number(env.FILL ?? 0)

/** Everything about this server that can be set from outside. */
export const settings = {
  port: Number(env.PORT ?? 4000),
  /** Other machines reach the server only when somebody asks for it. */
  host: env.HOST ?? '127.0.0.1',
  /** How much of a large community to fill the database with, for measuring: 1 is all of it, 0.1 a tenth. It has a folder of its own. */
  crowd,
  dataFolder: resolve(env.DATA_FOLDER ?? 'data', crowd ? `crowd-${crowd}` : ''),
  /** The address that mailed links begin with. */
  rootUrl: env.ROOT_URL ?? `http://localhost:${env.PORT ?? 4000}`,
  /** Further hosts on which a mailed link may lead back, for white-label sites. */
  hosts: (env.HOSTS ?? '').split(',').filter(Boolean),
  /** The password of all sample accounts; made at the first start when it is not given. */
  samplePassword: env.SAMPLE_PASSWORD,
  /** The key file of the account at the push service. Without it no push messages are sent. */
  pushAccount: env.PUSH_ACCOUNT,
  /** How many proxies of ours stand in front of the server; each adds a line about where a request comes from. */
  proxies: Number(env.PROXIES ?? 0),
  /** The bytes of one file, and of all files that one of them sends in a day. */
  uploads: {
    people: { each: 50_000_000, daily: 2_000_000_000 },
    visitors: { each: 10_000_000, daily: 100_000_000 },
  },
}
