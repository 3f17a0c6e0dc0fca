import { APP_CONFIG } from 'qv-core/config/appConfig'

export const EMBEDDED_TOOL_URLS = APP_CONFIG.public.embeddedToolUrls

/** Links to these hosts open in their own apps, which the phone's browser can start. */
export const EXTERNAL_APP_HOSTS = ['chat.whatsapp.com', 'docs.google.com', 'zoom.us']

export const isExternalAppLink = (url: string) => EXTERNAL_APP_HOSTS.some((host) => url.includes(host))
