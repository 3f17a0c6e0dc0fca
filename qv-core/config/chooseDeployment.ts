import { z } from 'zod'
import * as deployments from './deployments/index.ts'
import { INSTANCE_CONFIG, withInstanceConfig } from './deployments/instanceConfig.ts'
import { type AppConfig, CONFIG_SCHEMA, type ConfigFile } from './schema.ts'

// Runs when the client is built, so that the browser only receives the selected configuration, validated and with defaults.

type ConfigName = keyof typeof deployments

export const CONFIG_FILES: Record<ConfigName, ConfigFile> = deployments

/** Every deployment can be selected by its own name, some also by an alias. */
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

/** A valid configuration, or a description of its problems. */
export type Deployment = { name: string; config: AppConfig } | { name: string; problems: string }

export function checkConfig(name: string, file: unknown): Deployment {
  const result = CONFIG_SCHEMA.safeParse(file)
  return result.success ? { name, config: result.data } : { name, problems: z.prettifyError(result.error) }
}

/** Selects the deployment for an environment and applies the settings from `town.json`, if there are any. */
export function chooseDeployment(environment = '', instanceConfig?: unknown): Deployment {
  const name = Object.hasOwn(CONFIG_NAME_ALIASES, environment) ? CONFIG_NAME_ALIASES[environment] : 'development-local'
  if (instanceConfig === undefined) return checkConfig(name, CONFIG_FILES[name])
  const instance = INSTANCE_CONFIG.safeParse(instanceConfig)
  return instance.success
    ? checkConfig(name, withInstanceConfig(CONFIG_FILES[name], instance.data))
    : { name, problems: z.prettifyError(instance.error) }
}
