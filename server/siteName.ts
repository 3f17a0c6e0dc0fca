import { APP_CONFIG } from 'qv-core/config/appConfig'

const { siteName, metaInfo } = APP_CONFIG.public

/** What this deployment calls itself. */
export const SITE_NAME = siteName ?? metaInfo?.title ?? 'Quorvane'
