import { z } from 'zod'
import { lmc } from './deployments/lumenCommons.ts'
import { developmentJs, developmentLocal, productionQuorvane, quaytest, stagingQuorvane } from './deployments/quorvane.ts'
import { tamberlySfl } from './deployments/tamberly.ts'
import { productionVerdance, stagingVerdance } from './deployments/verdance.ts'
import { type AppConfig, CONFIG_SCHEMA, type ConfigFile } from './schema.ts'

// Runs when the client is built: a browser is given the one configuration that it needs, checked and complete.

export const CONFIG_FILES = {
  'production-quorvane': productionQuorvane,
  'staging-quorvane': stagingQuorvane,
  'development-local': developmentLocal,
  'development-js': developmentJs,
  quaytest,
  'production-verdance': productionVerdance,
  'staging-verdance': stagingVerdance,
  lmc,
  'tamberly-sfl': tamberlySfl,
} satisfies Record<string, ConfigFile>

type ConfigName = keyof typeof CONFIG_FILES

export const CONFIG_NAME_ALIASES: Record<string, ConfigName> = {
  development: 'development-local',
  test: 'development-local',
  'development-local': 'development-local',
  'development-js': 'development-js',
  staging: 'staging-quorvane',
  'staging-quorvane': 'staging-quorvane',
  production: 'production-quorvane',
  'production-quorvane': 'production-quorvane',
  verdance: 'production-verdance',
  'production-verdance': 'production-verdance',
  'staging-verdance': 'staging-verdance',
  quaytest: 'quaytest',
  tamberly: 'tamberly-sfl',
  'tamberly-sfl': 'tamberly-sfl',
  lmc: 'lmc',
  'production-lmc': 'lmc',
}

/** A deployment's configuration, or what is wrong with it. */
export type Deployment = { name: string; config: AppConfig } | { name: string; problems: string }

export function checkConfig(name: string, file: unknown): Deployment {
  const result = CONFIG_SCHEMA.safeParse(file)
  return result.success ? { name, config: result.data } : { name, problems: z.prettifyError(result.error) }
}

export function chooseDeployment(environment = ''): Deployment {
  const name = Object.hasOwn(CONFIG_NAME_ALIASES, environment) ? CONFIG_NAME_ALIASES[environment] : 'development-local'
  return checkConfig(name, CONFIG_FILES[name])
}
