import { access, rm } from 'node:fs/promises'
import { ensure } from '../errors'
import { hasDiskSpace } from './diskSpace'
import { runPictureJob } from './pictureJobs'

/**
 * Removes the camera's metadata, such as the location, and turns the picture upright. Formats that browsers can't display become JPEG.
 * Returns the new type, or undefined if the file isn't a picture. Throws if a picture can't be read.
 */
export async function removePictureMetadata(path: string, owner: string | null): Promise<string | undefined> {
  const { type, userError, error } = await runPictureJob({ kind: 'clean', path }, owner)
  ensure(!userError, userError ?? '')
  if (error) throw new Error(error)
  return type
}

/** Requested widths are rounded up to one of these, to limit the stored versions of each picture. */
const WIDTHS = [100, 200, 400, 600, 900, 1200, 1800, 2400]
const QUALITIES = { coarse: 10, good: 80 }
const inProgress = new Map<string, Promise<void>>()

async function resize(job: { path: string; resizedPath: string; width: number; quality: number }, owner: string | null) {
  const { error } = await runPictureJob({ kind: 'resize', ...job }, owner)
  if (error) throw new Error(error)
}

/**
 * The path of a smaller version, such as a thumbnail, with about the requested width and quality. Created when first needed. It is the path
 * of the original if the width is larger than all `WIDTHS`, or the disk is full.
 */
export async function resizedPicture(path: string, requested: { width: number; quality: number }, owner: string | null): Promise<string> {
  const width = WIDTHS.find((each) => each >= requested.width)
  if (!width) return path
  const quality = requested.quality <= QUALITIES.coarse ? QUALITIES.coarse : QUALITIES.good
  const resizedPath = `${path}-${width}-${quality}`
  const exists = await access(resizedPath).then(
    () => true,
    () => false,
  )
  if (exists) return resizedPath
  if (!(await hasDiskSpace())) return path
  const resizing = inProgress.get(resizedPath) ?? resize({ path, resizedPath, width, quality }, owner)
  inProgress.set(resizedPath, resizing)
  await resizing.finally(() => inProgress.delete(resizedPath))
  return resizedPath
}

export const removeResized = (path: string) =>
  Promise.all(WIDTHS.flatMap((width) => Object.values(QUALITIES).map((quality) => rm(`${path}-${width}-${quality}`, { force: true }))))
