import type { CloudCredentials } from './logger'

type UsageMetricsSettings = { namespace?: string } & Partial<CloudCredentials>

type Publish = (name: string, value: number, dimensions: string[]) => void

let publish: Publish | undefined

/** Publishes counts to cloud metrics. Without credentials, nothing is counted. */
export function initUsageMetrics({ namespace, accessKeyId, secretAccessKey, sessionToken, region }: UsageMetricsSettings) {
  if (!namespace || !accessKeyId || !secretAccessKey || !region) return
  const cloud = import('./cloudMetrics').then(({ openCloudMetrics }) =>
    openCloudMetrics({ accessKeyId, secretAccessKey, sessionToken, region }, namespace),
  )
  publish = (...count) => cloud.then((send) => send(...count)).catch(() => undefined)
}

export const usageMetrics = {
  /** Counts an action or event, such as "side-menu-logout". */
  publishCount(name: string, value: number, dimensions: string[] = []) {
    publish?.(name, value, dimensions)
  },
}
