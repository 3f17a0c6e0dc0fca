import { createHash } from 'node:crypto'

/** By setting: the script sources of an external service. They are only allowed if the deployment has a value for the setting. */
const SERVICES: Record<string, string> = {
  GA_ID: 'https://*.googletagmanager.com',
  measurementId: 'https://*.googletagmanager.com',
  Maps_API_Key: "https://*.googleapis.com https://*.gstatic.com 'unsafe-eval'",
  client_api_key: 'https://*.stripe.com',
  userflow: 'https://js.userflow.com',
  userSnapOverrideSrc: 'https://*.usersnap.com',
}

/** Used by cards of type "map" in every deployment. */
const EVERYWHERE = 'https://js.arcgis.com'

/** Whether a setting has a non-empty value, anywhere in the configuration. */
const isSet = (config: object, name: string) => new RegExp(`"${name}":({"\\w+":)?"[^"]`).test(JSON.stringify(config))

const hashOf = (script: string) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`

/** Adds a content security policy that only allows the page's own scripts and those of the configured services. */
export function withScriptPolicy(html: string, config: object): string {
  const own = Array.from(html.matchAll(/<script>(.*?)<\/script>/gs), ([, script]) => hashOf(script!))
  const services = Object.keys(SERVICES).flatMap((name) => (isSet(config, name) ? SERVICES[name]! : []))
  const policy = [
    `script-src ${[...new Set(["'self'", ...own, EVERYWHERE, ...services])].join(' ')}`,
    "worker-src 'self' blob:",
    "object-src 'none'",
    "base-uri 'none'",
  ].join('; ')
  return html.replace(
    '<meta charset="UTF-8" />',
    (charset) => `${charset}\n    <meta http-equiv="Content-Security-Policy" content="${policy}" />`,
  )
}
