// Installs what the lock file names, when that has changed since the last time or was never done.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { readFileSync, writeFileSync } from 'node:fs'

export const root = new URL('..', import.meta.url).pathname

export function run(command, ...args) {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' })
  return status === 0
}

export function install() {
  const mark = `${root}node_modules/.installed`
  const wanted = createHash('sha256')
    .update(readFileSync(`${root}package-lock.json`))
    .digest('hex')
  let installed = ''
  try {
    installed = readFileSync(mark, 'utf8')
  } catch {
    // Never installed.
  }
  if (installed === wanted) return
  if (!run('npm', 'ci', '--no-audit', '--no-fund')) process.exit(1)
  writeFileSync(mark, wanted)
}
