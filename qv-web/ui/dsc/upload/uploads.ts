import { filestackClient } from 'qv-core/services/files/filestackClient'

export type Uploads = ReturnType<typeof createUploads>

/** The files on their way within something that can be closed, or else within the page. */
export function createUploads() {
  const going = new Set<AbortController>()
  const listeners = new Set<() => void>()
  const tell = () => {
    for (const listener of listeners) listener()
  }
  return {
    /**
     * The only way to send files. Whoever waits for them knows of the work from its beginning to its end; when it is called
     * off, nothing of it follows.
     */
    async run<Result>(work: (send: typeof filestackClient.multiupload) => Promise<Result>, controller = new AbortController()) {
      const { signal } = controller
      going.add(controller)
      tell()
      try {
        return await work((files, options) => filestackClient.multiupload(files, { ...options, signal }))
      } catch (error) {
        if (!signal.aborted) throw error
        return undefined
      } finally {
        going.delete(controller)
        tell()
      }
    },
    cancel() {
      for (const each of going) each.abort()
    },
    isUploading: () => going.size > 0,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}
