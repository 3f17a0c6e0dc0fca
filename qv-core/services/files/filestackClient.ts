import { serverUrl } from 'qv-core/client/serverUrl'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { FILE_API_HOST } from './fileCdn'
import { toFileUrl } from './ownFiles'

export interface UploadedFile {
  url: string
  filename: string
  mimetype: string
  size: number
}

export interface UploadOptions {
  onProgress?(event: { totalPercent: number }): void
  /** Called if only some of the files could be uploaded. The message names the others. */
  onSkipped?(message: string): void
  /** Aborts the upload. */
  signal?: AbortSignal
}

function uploadRequest({ name, type }: File): { url: string; headers: Record<string, string> } {
  const key = APP_CONFIG.public.filestack.api_key
  const headers = { 'Content-Type': type || 'application/octet-stream' }
  if (key) return { url: `https://${FILE_API_HOST}/api/store/S3?${new URLSearchParams({ key, filename: name })}`, headers }
  const token = getSessionToken()
  return {
    url: serverUrl(`upload?${new URLSearchParams({ filename: name })}`),
    headers: { ...headers, ...(token && { Authorization: `Bearer ${token}` }) },
  }
}

/** Uses XMLHttpRequest, because `fetch` reports no upload progress. */
function send(file: File, onProgress: (sent: number) => void, signal?: AbortSignal): Promise<UploadedFile> {
  const { url, headers } = uploadRequest(file)
  return new Promise((resolve, reject) => {
    signal?.throwIfAborted()
    const request = new XMLHttpRequest()
    request.open('POST', url)
    request.responseType = 'json'
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.upload.onprogress = (event) => onProgress(event.total ? (event.loaded / event.total) * file.size : 0)
    request.onerror = () => reject(new Error('The upload was interrupted. Please try again.'))
    request.onload = () => {
      const reply = request.response
      if (request.status >= 300 || !reply?.url) return reject(new Error(reply?.message ?? 'The upload failed. Please try again.'))
      resolve({
        ...reply,
        url: toFileUrl(reply.url),
        filename: reply.filename ?? file.name,
        mimetype: reply.mimetype ?? reply.type ?? file.type,
      })
    }
    request.onabort = () => reject(signal?.reason)
    signal?.addEventListener('abort', () => request.abort())
    request.send(file)
  })
}

/** Fails only if no file could be uploaded. */
async function multiupload(files: File[], { onProgress, onSkipped, signal }: UploadOptions = {}): Promise<UploadedFile[]> {
  const total = files.reduce((sum, file) => sum + file.size, 0) || 1
  const sent = files.map(() => 0)
  const results = await Promise.allSettled(
    files.map((file, index) =>
      send(
        file,
        (bytes) => {
          sent[index] = bytes
          onProgress?.({ totalPercent: Math.round((sent.reduce((sum, part) => sum + part, 0) / total) * 100) })
        },
        signal,
      ),
    ),
  )
  signal?.throwIfAborted()
  const uploaded = results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []))
  const failure = results.find(({ status }) => status === 'rejected') as PromiseRejectedResult | undefined
  if (failure && uploaded.length === 0) throw failure.reason
  const skipped = files.filter((_, index) => results[index].status === 'rejected')
  if (failure) onSkipped?.(`${skipped.map(({ name }) => name).join(', ')}: ${failure.reason.message}`)
  return uploaded
}

/** Uploads files to the file service if its key is configured, and to our own server otherwise. */
export const filestackClient = {
  upload: async (file: File, options?: UploadOptions) => (await multiupload([file], options))[0],
  multiupload,
}
