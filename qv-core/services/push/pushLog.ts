import { logger } from 'qv-core/services/logger'

const log = logger('pushUtilities')

// Never log tokens or message texts, because logs may leave the device.
export const pushLog = {
  info: (text: string) => log.info(`[Push Utilities] ${text}`),
  error: (text: string, error?: unknown) => log.error(`[Push Utilities] ${text}`, error),
}
