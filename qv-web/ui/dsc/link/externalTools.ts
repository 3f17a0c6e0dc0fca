import { APP_CONFIG } from 'qv-core/config/appConfig'

export const EMBEDDED_TOOL_URLS = APP_CONFIG.public.embeddedToolUrls

/** Their links belong to apps of their own, which the phone's browser knows how to open. */
export const EXTERNAL_APP_HOSTS = ['chat.whatsapp.com', 'docs.google.com', 'zoom.us']

export const isExternalAppLink = (url: string) => EXTERNAL_APP_HOSTS.some((host) => url.includes(host))
