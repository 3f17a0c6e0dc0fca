import { get, set } from 'idb-keyval'
import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'
import { logger } from 'qv-core/services/logger'
import { FILE_API_HOST, getFilestackHandle } from './fileCdn'
import { isOwnFile } from './ownFiles'

export interface FileMetadata {
  filename: string
  mimetype: string
  size: number
  uploaded: number
  writeable: boolean
  height: number
  width: number
}

export const DEFAULT_FILE_METADATA: FileMetadata = {
  filename: '',
  mimetype: '',
  size: 1,
  uploaded: 1,
  writeable: false,
  height: 1,
  width: 1,
}

const STORE_KEY = 'ImageMetadata'
const MAX_STORED = 200

const log = logger('services/files/fileMetadata')

async function fetchJson(url: string): Promise<Partial<FileMetadata>> {
  const response = await fetch(url)
  if (!response.ok) throw new Error(`${response.status} from ${url}`)
  return response.json()
}

const metadataUrl = (url: string) => `https://${FILE_API_HOST}/api/file/${getFilestackHandle(url)}/metadata`

/** The metadata of a file, cached in the browser. */
export async function getMetadata(url: string): Promise<FileMetadata> {
  const handle = getFilestackHandle(url)
  const stored = (await get<Record<string, FileMetadata>>(STORE_KEY)) ?? {}
  if (stored[handle]) return stored[handle]
  try {
    const replies = await Promise.all([fetchJson(metadataUrl(url)), fetchJson(`https://${FILE_CDN_HOST}/imagesize/${handle}`)])
    const metadata = Object.assign({}, DEFAULT_FILE_METADATA, ...replies)
    const handles = Object.keys(stored)
    if (handles.length >= MAX_STORED) delete stored[handles[Math.floor(Math.random() * handles.length)]]
    set(STORE_KEY, { ...stored, [handle]: metadata }).catch(log.warn)
    return metadata
  } catch (error) {
    log.error(error)
    return DEFAULT_FILE_METADATA
  }
}

/** The MIME type of a file, or "" if it can't be determined. */
export async function getFileType(url: string): Promise<string> {
  try {
    const source = isOwnFile(url) ? url.replace(/(\/files\/[^/]+).*/, '$1/metadata') : metadataUrl(url)
    return (await fetchJson(source)).mimetype ?? ''
  } catch (error) {
    log.error(error)
    return ''
  }
}
