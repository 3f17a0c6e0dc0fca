import type { Deployment } from './chooseDeployment'
import type { AppConfig } from './schema'

/** Chosen by name and checked when the client is built. */
declare const __DEPLOYMENT__: Deployment

function start(deployment: Deployment): AppConfig {
  if ('config' in deployment) return deployment.config
  // The logger is not set up yet when this runs.
  console.error('Invalid config file!', deployment.name)
  throw new Error(deployment.problems)
}

const config = start(__DEPLOYMENT__)

/** The edition for children has a table of pages of its own. */
export const IS_QUEST_EDITION = config.public.configName === 'tamberly-sfl'

const page = globalThis.location

/** Whether the page was opened on the machine that serves it. The phone shell's page has no port. */
export const IS_LOCALHOST = page !== undefined && /^(localhost|127\.\d+\.\d+\.\d+|\[::1\])$/.test(page.hostname) && page.port !== ''

/** Whether page and server have one address: on a developer's own machine, whatever deployment runs on it, and in a town of one's own. */
export const IS_LOCAL_DEPLOYMENT = config.public.root_url.startsWith('localhost') || IS_LOCALHOST

const here = IS_LOCAL_DEPLOYMENT && page?.host

/** The deployment's own settings, the same on every site that it serves. Never changed. */
export const APP_CONFIG: AppConfig = here ? { public: { ...config.public, root_url: here, apiUrl: here } } : config
