// Installs what the lock file names, unless it is there already.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, renameSync, rmSync } from 'node:fs'

export const root = new URL('..', import.meta.url).pathname

export function run(command, ...args) {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' })
  return status === 0
}

const readPackages = (name) => JSON.parse(readFileSync(root + name, 'utf8')).packages

function isInstalled() {
  try {
    // npm writes down what it has installed.
    const installed = readPackages('node_modules/.package-lock.json')
    return Object.entries(readPackages('package-lock.json')).every(
      ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
    )
  } catch {
    return false
  }
}

const packages = `${root}node_modules`
const previous = `${root}node_modules.previous`

/** npm deletes the packages before it downloads new ones. The old ones are kept until then, since a server may need them to start. */
function keepPrevious() {
  // An interrupted install has left them there.
  if (existsSync(previous)) return
  try {
    renameSync(packages, previous)
  } catch {
    // There are none yet, or the folder is a mount point, which can't be moved.
  }
}

export function install() {
  if (isInstalled()) return
  keepPrevious()
  const isDone = run('npm', 'ci', '--no-audit', '--no-fund')
  if (!isDone && existsSync(previous)) {
    rmSync(packages, { recursive: true, force: true })
    renameSync(previous, packages)
  }
  rmSync(previous, { recursive: true, force: true })
  if (!isDone) process.exit(1)
}
