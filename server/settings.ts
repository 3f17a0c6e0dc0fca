import { resolve } from 'node:path'

const env = process.env

/** Everything about this server that can be set from outside. */
export const settings = {
  port: Number(env.PORT ?? 4000),
  /** Other machines reach the server only when somebody asks for it. */
  host: env.HOST ?? '127.0.0.1',
  dataFolder: resolve(env.DATA_FOLDER ?? 'data'),
  /** The address that mailed links begin with. */
  rootUrl: env.ROOT_URL ?? `http://localhost:${env.PORT ?? 4000}`,
  /** Further hosts on which a mailed link may lead back, for white-label sites. */
  hosts: (env.HOSTS ?? '').split(',').filter(Boolean),
  /** The password of all sample accounts; made at the first start when it is not given. */
  samplePassword: env.SAMPLE_PASSWORD,
  maxUploadBytes: 50_000_000,
}
