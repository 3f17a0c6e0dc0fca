// Installs the packages of the lock file if necessary.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, renameSync, rmSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

export function run(command, ...args) {
  const { status, signal } = spawnSync(command, args, { cwd: root, stdio: 'inherit' })
  // Linux does this without a message when it runs out of memory.
  if (signal === 'SIGKILL')
    console.error('The system ended this step, probably because it ran out of memory. 1 GB is enough, including swap space.')
  return status === 0
}

const readPackages = (name) => JSON.parse(readFileSync(root + name, 'utf8')).packages

function isInstalled() {
  try {
    // npm's record of what is installed.
    const installed = readPackages('node_modules/.package-lock.json')
    // The folder may have been copied from another machine, whose binaries don't run here. Packages with binaries are optional.
    const hasBinaries = Object.values(installed).some(
      ({ optional, os, cpu }) => optional && os?.includes(process.platform) && cpu?.includes(process.arch),
    )
    return (
      hasBinaries &&
      Object.entries(readPackages('package-lock.json')).every(
        ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
      )
    )
  } catch {
    return false
  }
}

// On Windows, npm is a batch file, which only a shell can run.
const npm = process.platform === 'win32' ? ['cmd', '/c', 'npm'] : ['npm']

const packages = `${root}node_modules`
const previous = `${root}node_modules.previous`

/** npm deletes the installed packages before it downloads new ones. Keep them until it succeeds, so that a server can still start. */
function keepPrevious() {
  // An earlier installation was interrupted. `previous` still has all packages; those in node_modules may be incomplete.
  if (existsSync(previous)) return
  try {
    renameSync(packages, previous)
  } catch {
    // There are no packages yet, or the folder is a mount point and can't be renamed.
  }
}

export function install() {
  const { node } = process.versions
  if (node.localeCompare('20.19', 'en', { numeric: true }) < 0) {
    console.error(`Quorvane needs Node.js 24, or at least 20.19. This is ${node}.`)
    process.exit(1)
  }
  if (isInstalled()) return
  console.log('Downloading packages. This takes about a minute, depending on your connection. To stop it, press Ctrl+C twice.')
  keepPrevious()
  // Ctrl+C also reaches npm, which may need it twice. This script has to outlive npm to restore the previous packages.
  const signals = ['SIGINT', 'SIGHUP']
  const ignore = () => {}
  for (const signal of signals) process.on(signal, ignore)
  // Without warnings: the tests' browser asks for Node.js 22, but also starts with 20. Builds need the development packages, which npm
  // otherwise leaves out if NODE_ENV is "production".
  const isDone = run(...npm, 'ci', '--include=dev', '--no-engine-strict', '--no-audit', '--no-fund', '--loglevel=error')
  for (const signal of signals) process.off(signal, ignore)
  if (!isDone && existsSync(previous)) {
    rmSync(packages, { recursive: true, force: true })
    renameSync(previous, packages)
  }
  rmSync(previous, { recursive: true, force: true })
  if (!isDone) process.exit(1)
}
