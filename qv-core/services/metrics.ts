import type { CloudCredentials } from './logger'

type UsageMetricsSettings = { namespace?: string } & Partial<CloudCredentials>

type Publish = (name: string, value: number, dimensions: string[]) => void

let publish: Publish | undefined

/** Counts go to the cloud's metrics under the namespace. Without credentials nothing is counted. */
export function initUsageMetrics({ namespace, accessKeyId, secretAccessKey, sessionToken, region }: UsageMetricsSettings) {
  if (!namespace || !accessKeyId || !secretAccessKey || !region) return
  const cloud = import('./cloudMetrics').then(({ openCloudMetrics }) =>
    openCloudMetrics({ accessKeyId, secretAccessKey, sessionToken, region }, namespace),
  )
  publish = (...count) => cloud.then((send) => send(...count)).catch(() => undefined)
}

export const usageMetrics = {
  /** Counts a named action or event, for example "side-menu-logout". */
  publishCount(name: string, value: number, dimensions: string[] = []) {
    publish?.(name, value, dimensions)
  },
}
