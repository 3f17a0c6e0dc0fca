// Installs what the lock file names, unless it is there already.
import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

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

export function install() {
  if (!isInstalled() && !run('npm', 'ci', '--no-audit', '--no-fund')) process.exit(1)
}
