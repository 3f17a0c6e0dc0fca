import { APP_CONFIG } from 'qv-core/config/appConfig'

const { siteName, metaInfo } = APP_CONFIG.public

export const SITE_NAME = siteName ?? metaInfo?.title ?? 'Quorvane'
