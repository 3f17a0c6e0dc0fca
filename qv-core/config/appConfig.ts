import type { Deployment } from './chooseDeployment'
import type { AppConfig } from './schema'

/** Selected and validated when the client is built. */
declare const __DEPLOYMENT__: Deployment

function getConfig(deployment: Deployment): AppConfig {
  if ('config' in deployment) return deployment.config
  // The logger isn't set up yet.
  console.error('Invalid config file!', deployment.name)
  throw new Error(deployment.problems)
}

const config = getConfig(__DEPLOYMENT__)

/** Whether this is the quest edition for children, which has its own routes. */
export const IS_QUEST_EDITION = config.public.configName === 'tamberly-sfl'

const page = globalThis.location

/** Whether the page was opened on the machine that serves it. The page of the phone app has no port. */
export const IS_LOCALHOST = page !== undefined && /^(localhost|127\.\d+\.\d+\.\d+|\[::1\])$/.test(page.hostname) && page.port !== ''

/** Whether the API is on the page's own host: on a developer's machine, whatever the deployment, and in a self-hosted community. */
export const IS_LOCAL_DEPLOYMENT = config.public.root_url.startsWith('localhost') || IS_LOCALHOST

/** The host of a local deployment, which serves both the page and the API. */
const localHost = IS_LOCAL_DEPLOYMENT && page?.host

/** The settings that all sites of a deployment share. Read-only. */
export const APP_CONFIG: AppConfig = localHost ? { public: { ...config.public, root_url: localHost, apiUrl: localHost } } : config
