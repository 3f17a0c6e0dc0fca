// Checks the deployments for unknown names, invalid settings, missing pictures and texts, and colours with too little contrast to white.
// Also generates the pictures of a self-hosted community.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { runnerImport } from 'vite'
import { INSTANCE_FILE, readInstanceConfig } from './instanceConfig.mjs'

const PICTURE = /\/images\/[\w./-]+/g
/** Settings that contain the key of a text on the join page. */
const TEXTS = ['defaultJoinInstructions', 'defaultGroupCodePlaceholder']
/** The brightness of `--color-qv-primary-shade` relative to the primary colour, and of `--primary-ink` relative to that shade. */
const [SHADE, INK] = [0.8, 0.93]
const MIN_CONTRAST = 4.5

const brightnessOf = (channel) => (channel <= 0.04045 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4)

/** The contrast ratio between white and a colour such as "#0094f6", whose brightness is multiplied by the factor. */
function contrastOfWhite(colour, factor) {
  const [red, green, blue] = [1, 3, 5].map((at) => brightnessOf((Number.parseInt(colour.slice(at, at + 2), 16) / 255) * factor))
  return 1.05 / (0.2126 * red + 0.7152 * green + 0.0722 * blue + 0.05)
}

/** Returns a sentence for each problem of a deployment. */
export function problemsOf({ problems, config }, hasPicture, hasText) {
  if (problems) return [problems]
  const { theme = {} } = config.public
  const pictures = new Set(JSON.stringify(config).match(PICTURE))
  const texts = TEXTS.flatMap((name) => config.public[name] ?? []).map((key) => `imports.qvWeb.ui.pages.join.${key}`)
  const { primaryColor, primaryShade, secondaryColor } = theme
  // The backgrounds of buttons and of the end of the navigation bar.
  const backgrounds = [primaryShade ? [primaryShade, INK] : [primaryColor, SHADE * INK], [secondaryColor, 1]]
  const tooLight = backgrounds.filter(([colour, factor]) => colour && contrastOfWhite(colour, factor) < MIN_CONTRAST)
  return [
    ...[...pictures].filter((name) => !hasPicture(name)).map((name) => `The picture assets${name} doesn't exist.`),
    ...texts.filter((key) => !hasText(key)).map((key) => `texts/en has no text ${key}.`),
    ...tooLight.map(([colour]) => `White text can't be read on ${colour}. Please choose a darker colour.`),
  ]
}

async function main() {
  const root = fileURLToPath(new URL('..', import.meta.url))
  const { module } = await runnerImport(join(root, 'qv-core/config/chooseDeployment.ts'))
  const { CONFIG_FILES, CONFIG_NAME_ALIASES, checkConfig, chooseDeployment } = module
  const { QV_CONFIG } = process.env
  const instance = readInstanceConfig()
  const instanceDeployment = instance && chooseDeployment(QV_CONFIG, instance)
  const hasIcon = !instance?.icon || existsSync(resolve(root, instance.icon))
  if (instanceDeployment?.config && hasIcon)
    await (await import('./drawInstancePictures.mjs')).drawInstancePictures(instanceDeployment.config.public, instance.icon)

  const texts = readdirSync(join(root, 'texts/en')).flatMap((name) =>
    Object.keys(JSON.parse(readFileSync(join(root, 'texts/en', name), 'utf8'))),
  )
  const deployments = Object.entries(CONFIG_FILES).map(([name, file]) => [name, checkConfig(name, file)])
  if (instanceDeployment)
    deployments.push([INSTANCE_FILE, hasIcon ? instanceDeployment : { problems: `The picture ${instance.icon} doesn't exist.` }])
  const problems = deployments.flatMap(([name, deployment]) =>
    problemsOf(
      deployment,
      (picture) => existsSync(join(root, 'assets', picture)),
      (key) => texts.includes(key),
    ).map((problem) => `${name}: ${problem}`),
  )
  if (QV_CONFIG && !Object.hasOwn(CONFIG_NAME_ALIASES, QV_CONFIG))
    problems.push(`QV_CONFIG=${QV_CONFIG}: there is no such deployment. Use one of ${Object.keys(CONFIG_NAME_ALIASES).join(', ')}.`)
  for (const problem of problems) console.error(problem)
  process.exitCode = problems.length > 0 ? 1 : 0
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await main()
