// Uploads are streamed to the disk, and records refer to them by path. Pictures are stored without the camera's metadata, and served in the
// requested width (`?width=400`). Profiles, comments and messages only show pictures from this server and its image services
// (`isOwnPicture`). A file is deleted with the last record that refers to it.

import { createReadStream, renameSync } from 'node:fs'
import { mkdir, readdir, rm, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { ensure, UserError } from '../errors'
import { settings } from '../settings'
import { Collection, newId, type Stored } from '../store/collection'
import { hasDiskSpace } from './diskSpace'
import { removePictureMetadata, removeResized } from './pictures'
import { removeVideoMetadata } from './videos'

export interface FileRecord extends Stored {
  filename: string
  mimetype: string
  size: number
  owner: string | null
  since: number
  /** Whether any record has referred to it yet. */
  isUsed: boolean
}
export const files = new Collection<FileRecord>('files', { owner: 'owner', isUsed: 'isUsed', since: 'since' }, [['isUsed', 'since']])

const folder = () => join(settings.dataFolder, 'files')
const pathOf = (id: string) => join(folder(), id)
export const contentPath = (file: FileRecord) => pathOf(file._id)
export const urlOfFile = (file: FileRecord) => `/files/${file._id}/${encodeURIComponent(file.filename)}`

/** The uploaded file behind one of our URLs, whether relative or absolute. */
export function findFileByUrl(url: string): FileRecord | undefined {
  return files.get(/^(?:https?:\/\/[^/]+)?\/files\/([0-9a-f]{24})(?:[/?#]|$)/.exec(url)?.[1])
}

const PICTURE_TYPE = /^image\/(jpe?g|png|webp|gif|avif|hei[cf]|tiff)$/

const DAY = 24 * 60 * 60_000
const MONTH = 30 * DAY

/**
 * Deletes uploads that were never used in a post or profile: after a day if a visitor uploaded them during the sign-up, otherwise after a
 * month.
 */
async function removeUnused() {
  const unused = 'WHERE isUsed = 0 AND since < ? AND (owner IS NULL OR since < ?) LIMIT 50'
  for (const { _id } of files.select(unused, [Date.now() - DAY, Date.now() - MONTH])) await removeFile(_id)
}

/** Deletes uploads that were incomplete when the server stopped. Their names end in ".new" until they are complete. */
export async function removeUnfinished() {
  const names = await readdir(folder()).catch(() => [])
  for (const name of names) if (name.endsWith('.new')) await rm(join(folder(), name))
}

async function isUtf8(path: string): Promise<boolean> {
  const decoder = new TextDecoder('utf-8', { fatal: true })
  try {
    for await (const part of createReadStream(path)) decoder.decode(part, { stream: true })
    // Rejects an incomplete character at the end.
    decoder.decode()
    return true
  } catch {
    return false
  }
}

/** Stores an upload. Pictures and videos lose the camera's metadata. */
export async function storeFile(
  name: string,
  claimedType: string,
  content: Uint8Array | AsyncIterable<Uint8Array>,
  owner: string | null,
): Promise<FileRecord> {
  const _id = newId()
  const path = `${pathOf(_id)}.new`
  await mkdir(folder(), { recursive: true })
  await removeUnused()
  ensure(await hasDiskSpace(), 'There is no space left for more files at the moment.')
  try {
    await writeFile(path, content)
    const pictureType = await removePictureMetadata(path, owner).catch((error) => {
      if (error instanceof UserError) throw error
      return 'broken'
    })
    if (pictureType === 'broken' || (!pictureType && PICTURE_TYPE.test(claimedType)))
      throw new UserError("This picture can't be shown. Please choose a JPEG or PNG file.")
    if (!pictureType) await removeVideoMetadata(path)
    // Cutting the name may have split a character in two. Such halves are replaced as well.
    const filename = name.slice(-120).replace(/[/\\\p{Cc}\p{Cs}]/gu, '_') || 'file'
    // Browsers would show a UTF-8 text without a charset as windows-1252.
    const textType = claimedType === 'text/plain' && (await isUtf8(path)) ? 'text/plain; charset=utf-8' : claimedType
    const { size } = await stat(path)
    renameSync(path, pathOf(_id))
    return files.insert({ _id, filename, mimetype: pictureType ?? textType, size, owner, since: Date.now(), isUsed: false })
  } catch (error) {
    await Promise.all([path, pathOf(_id)].map((each) => rm(each, { force: true })))
    throw error
  }
}

export async function removeFile(id: string) {
  files.remove(id)
  await Promise.all([rm(pathOf(id), { force: true }), removeResized(pathOf(id))])
}
