import { statfs } from 'node:fs/promises'
import { settings } from '../settings'

/** The last of the disk belongs to the database: without it nobody could write a word. */
const SHARE_OF_DATABASE = 0.05

export async function hasRoom() {
  const { blocks, bavail } = await statfs(settings.dataFolder)
  // Some disks don't say how large they are, and tell 0 for both.
  return bavail >= blocks * SHARE_OF_DATABASE
}
