// Starts a headless browser: an installed one, or else the one from the project's packages, which needs Linux on an x64 processor.
import { execFile } from 'node:child_process'
import { accessSync, constants, existsSync, readFileSync } from 'node:fs'
import { mkdir, mkdtemp, rename, rm } from 'node:fs/promises'
import { delimiter, join } from 'node:path'
import { promisify } from 'node:util'
import { chromium } from 'playwright-core'

const { env, platform, arch } = process
const packages = join(import.meta.dirname, '../node_modules')

const IN_PATH = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
const MAC_APPS = ['Google Chrome', 'Microsoft Edge', 'Chromium']
const WINDOWS_PROGRAMS = ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe']

function findInstalled() {
  const files = [
    ...(env.PATH ?? '').split(delimiter).flatMap((folder) => IN_PATH.map((name) => join(folder, name))),
    ...MAC_APPS.map((name) => `/Applications/${name}.app/Contents/MacOS/${name}`),
    ...[env.ProgramFiles, env['ProgramFiles(x86)'], env.LocalAppData].flatMap((folder) =>
      WINDOWS_PROGRAMS.map((program) => `${folder}/${program}`),
    ),
  ]
  return files.find((file) => {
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
  if (platform !== 'linux' || arch !== 'x64') throw new Error('The tests need a browser. Please install Chrome, Edge or Chromium.')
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
export const startBrowser = async (flags = []) => chromium.launch({ executablePath: await browserFile(), args: ['--no-zygote', ...flags] })
