import { filestackClient } from 'qv-core/services/files/filestackClient'

export type Uploads = ReturnType<typeof createUploads>

/** The uploads in progress within one overlay or page. */
export function createUploads() {
  const running = new Set<AbortController>()
  const listeners = new Set<() => void>()
  const notify = () => {
    for (const listener of listeners) listener()
  }
  return {
    /**
     * All uploads go through this, so that forms can wait for them from beginning to end. If an upload is cancelled, nothing that depends
     * on it runs.
     */
    async run<Result>(work: (send: typeof filestackClient.multiupload) => Promise<Result>, controller = new AbortController()) {
      const { signal } = controller
      running.add(controller)
      notify()
      try {
        return await work((files, options) => filestackClient.multiupload(files, { ...options, signal }))
      } catch (error) {
        if (!signal.aborted) throw error
        return undefined
      } finally {
        running.delete(controller)
        notify()
      }
    },
    cancel() {
      for (const each of running) each.abort()
    },
    isUploading: () => running.size > 0,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}
