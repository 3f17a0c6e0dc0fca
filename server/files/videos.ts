import { type FileHandle, open } from 'node:fs/promises'

// A video file consists of boxes: a length, a name and content. The camera's metadata, such as the location, is in boxes that aren't needed
// for playback. Renamed to "free", they are skipped by players.

const CONTAINER_BOXES = ['moov', 'trak']
const METADATA_BOXES = ['udta', 'meta']
const MAX_BOXES = 1000

/** Renames the metadata boxes between two positions. Outside of the "moov" box, boxes with these names don't contain metadata. */
async function hideMetadata(video: FileHandle, start: number, end: number, isInMovie: boolean, count = { boxes: 0 }) {
  const head = Buffer.alloc(16)
  for (let position = start; position + 8 <= end && count.boxes < MAX_BOXES; count.boxes++) {
    await video.read(head, 0, 16, position)
    const name = head.toString('latin1', 4, 8)
    const length = head.readUInt32BE(0)
    const size = length === 1 ? Number(head.readBigUInt64BE(8)) : length || end - position
    if (size < 8) return
    if (CONTAINER_BOXES.includes(name)) await hideMetadata(video, position + 8, position + size, true, count)
    else if (isInMovie && METADATA_BOXES.includes(name)) await video.write('free', position + 4)
    position += size
  }
}

/** Removes the location and other metadata from a video. Other files don't change. */
export async function removeVideoMetadata(path: string) {
  const video = await open(path, 'r+')
  try {
    const head = Buffer.alloc(12)
    await video.read(head, 0, 12, 0)
    const [name, brand] = [head.toString('latin1', 4, 8), head.toString('latin1', 8, 12)]
    // Songs keep their title.
    if (name === 'ftyp' && brand !== 'M4A ') await hideMetadata(video, 0, (await video.stat()).size, false)
  } finally {
    await video.close()
  }
}
