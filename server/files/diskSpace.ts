import { statfs } from 'node:fs/promises'
import { settings } from '../settings'

/** Reserved for the database, so that people can still write when files have filled the rest of the disk. */
const RESERVED_SHARE = 0.05

export async function hasDiskSpace() {
  const { blocks, bavail } = await statfs(settings.dataFolder)
  // Some file systems don't report their size, and return 0 for both values. The comparison lets them pass.
  return bavail >= blocks * RESERVED_SHARE
}
