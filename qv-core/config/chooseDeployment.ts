import { z } from 'zod'
import * as deployments from './deployments/index.ts'
import { INSTANCE_CONFIG, withInstanceConfig } from './deployments/instanceConfig.ts'
import { type AppConfig, CONFIG_SCHEMA, type ConfigFile } from './schema.ts'

// Runs when the client is built: a browser is given the one configuration that it needs, checked and complete.

type ConfigName = keyof typeof deployments

export const CONFIG_FILES: Record<ConfigName, ConfigFile> = deployments

/** Each deployment is chosen by its own name, and some by another one as well. */
export const CONFIG_NAME_ALIASES: Record<string, ConfigName> = {
  ...(Object.fromEntries(Object.keys(CONFIG_FILES).map((name) => [name, name])) as Record<ConfigName, ConfigName>),
  development: 'development-local',
  test: 'development-local',
  staging: 'staging-quorvane',
  production: 'production-quorvane',
  verdance: 'production-verdance',
  tamberly: 'tamberly-sfl',
  'production-lmc': 'lmc',
}

/** A deployment's configuration, or what is wrong with it. */
export type Deployment = { name: string; config: AppConfig } | { name: string; problems: string }

export function checkConfig(name: string, file: unknown): Deployment {
  const result = CONFIG_SCHEMA.safeParse(file)
  return result.success ? { name, config: result.data } : { name, problems: z.prettifyError(result.error) }
}

/** The deployment with that name. A town of one's own lays what it says of itself over it. */
export function chooseDeployment(environment = '', town?: unknown): Deployment {
  const name = Object.hasOwn(CONFIG_NAME_ALIASES, environment) ? CONFIG_NAME_ALIASES[environment] : 'development-local'
  if (town === undefined) return checkConfig(name, CONFIG_FILES[name])
  const said = INSTANCE_CONFIG.safeParse(town)
  return said.success
    ? checkConfig(name, withInstanceConfig(CONFIG_FILES[name], said.data))
    : { name, problems: z.prettifyError(said.error) }
}
