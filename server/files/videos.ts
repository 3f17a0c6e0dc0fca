import { type FileHandle, open } from 'node:fs/promises'

// A video file consists of boxes: a length, a name and content. The camera's metadata, such as the location, is in boxes that aren't needed
// for playback. They are emptied and renamed to "free", so that players skip them.

const CONTAINER_BOXES = ['moov', 'trak']
const METADATA_BOXES = ['udta', 'meta']
const MAX_BOXES = 1000
const ZEROS = Buffer.alloc(65_536)

/**
 * Empties the metadata boxes between two positions. Outside of the "moov" box, these are the "uuid" boxes. Inside it, such a box describes
 * the projection of a 360° video.
 */
async function removeMetadata(video: FileHandle, start: number, end: number, isInMovie: boolean, count = { boxes: 0 }) {
  const head = Buffer.alloc(16)
  for (let position = start; position + 8 <= end && count.boxes++ < MAX_BOXES; ) {
    await video.read(head, 0, 16, position)
    const name = head.toString('latin1', 4, 8)
    const length = head.readUInt32BE(0)
    const size = length === 1 ? Number(head.readBigUInt64BE(8)) : length || end - position
    const content = position + (length === 1 ? 16 : 8)
    const next = Math.min(position + size, end)
    if (next < content) return
    if (CONTAINER_BOXES.includes(name)) await removeMetadata(video, content, next, true, count)
    else if (isInMovie ? METADATA_BOXES.includes(name) : name === 'uuid') {
      await video.write('free', position + 4)
      // In parts, because an upload can contain a box of any size.
      for (let part = content; part < next; part += ZEROS.length) await video.write(ZEROS, 0, Math.min(ZEROS.length, next - part), part)
    }
    position = next
  }
}

/** Removes the location and other metadata from a video. Other files don't change. */
export async function removeVideoMetadata(path: string) {
  const video = await open(path, 'r+')
  try {
    const head = Buffer.alloc(12)
    await video.read(head, 0, 12, 0)
    const [name, brand] = [head.toString('latin1', 4, 8), head.toString('latin1', 8, 12)]
    // Songs keep their title, and raw photos the data they are developed with.
    if (name === 'ftyp' && !['M4A ', 'crx '].includes(brand)) await removeMetadata(video, 0, (await video.stat()).size, false)
  } finally {
    await video.close()
  }
}
