// Starts a headless browser: an installed one, or else the one from the project's packages.
import { execFile } from 'node:child_process'
import { accessSync, constants, existsSync, readFileSync } from 'node:fs'
import { mkdir, mkdtemp, rename, rm } from 'node:fs/promises'
import { delimiter, join } from 'node:path'
import { promisify } from 'node:util'
import { chromium } from 'playwright-core'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
const packages = join(import.meta.dirname, '../node_modules')

function findInstalled() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders
    .flatMap((folder) => NAMES.map((name) => join(folder, name)))
    .find((file) => {
      try {
        accessSync(file, constants.X_OK)
        return true
      } catch {
        return false
      }
    })
}

/**
 * Unpacks the browser once. Several processes may do this at the same time, so each unpacks to a folder of its own, and the first one to
 * finish renames it. The unpacking itself runs in a child process, because it would leave files open in this one.
 */
async function unpackBrowser() {
  const { version } = JSON.parse(readFileSync(join(packages, '@sparticuz/chromium/package.json'), 'utf8'))
  const cache = join(packages, '.cache')
  const folder = join(cache, `browser-${version}`)
  if (!existsSync(folder)) {
    await mkdir(cache, { recursive: true })
    const temporaryFolder = await mkdtemp(`${folder}-`)
    const unpack = "import packed from '@sparticuz/chromium'; await packed.executablePath()"
    const env = { ...process.env, TMPDIR: temporaryFolder, TEMP: temporaryFolder }
    await promisify(execFile)(process.execPath, ['--input-type=module', '-e', unpack], { cwd: packages, env })
    await rename(temporaryFolder, folder).catch(async (error) => {
      await rm(temporaryFolder, { recursive: true })
      if (!existsSync(folder)) throw error
    })
  }
  return join(folder, 'chromium')
}

export const browserFile = async () => findInstalled() ?? (await unpackBrowser())

// With the zygote process, about one start in thirty crashes when several browsers start at once.
export const startBrowser = async () => chromium.launch({ executablePath: await browserFile(), args: ['--no-zygote'] })
