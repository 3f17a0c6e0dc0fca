import { statfs } from 'node:fs/promises'
import { settings } from '../settings'

/** The last of the disk belongs to the database: without it nobody could write a word. */
const RESERVED_SHARE = 0.05

export async function hasDiskSpace() {
  const { blocks, bavail } = await statfs(settings.dataFolder)
  // Some disks don't say how large they are, and tell 0 for both.
  return bavail >= blocks * RESERVED_SHARE
}
