import { DEFAULT_FILE_METADATA, getMetadata } from '../files/fileMetadata'
import { getImageProvider } from './imageProviders'

/** What is known of a picture before it comes: only the file network tells. */
export const getImageMetadata = async (url: string) => (getImageProvider(url) === 'filestack' ? getMetadata(url) : DEFAULT_FILE_METADATA)
