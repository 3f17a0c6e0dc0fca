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

/** Whether this is a developer's own machine, whatever deployment runs on it. The phone shell's page has no port. */
export const IS_LOCAL_DEPLOYMENT = config.public.root_url.startsWith('localhost') || (page?.hostname === 'localhost' && page.port !== '')

/** On a developer's machine one server gives page and API, at whatever address it was started. */
const here = IS_LOCAL_DEPLOYMENT && page?.host

/** The deployment's own settings, the same on every site that it serves. Never changed. */
export const APP_CONFIG: AppConfig = here ? { public: { ...config.public, root_url: here, apiUrl: here } } : config
