import { DEFAULT_FILE_METADATA, getMetadata } from '../files/fileMetadata'
import { getImageProvider } from './imageProviders'

/** Metadata of an image that hasn't loaded yet. Only the file service provides it. */
export const getImageMetadata = async (url: string) => (getImageProvider(url) === 'filestack' ? getMetadata(url) : DEFAULT_FILE_METADATA)
