import { expect, it } from 'vitest'
import { withScriptPolicy } from './scriptPolicy'

const page = '<meta charset="UTF-8" /><script>start()</script><script type="module" src="/first.js"></script>'

it.each<[string, object, string | undefined]>([
  ['no external services', { GATracking: { GA_ID: '' }, userflow: { api_key: '' } }, undefined],
  ['analytics of one of its sites', { domainBranding: { river: { GATracking: { GA_ID: 'G-1' } } } }, 'https://*.googletagmanager.com'],
  ['an onboarding tour', { userflow: { api_key: 'key' } }, 'https://js.userflow.com'],
  ['payments', { stripe: { client_api_key: 'pk' } }, 'https://*.stripe.com'],
])('a deployment with %s allows the scripts it needs', (_, config, source) => {
  const own = "script-src 'self' 'sha256-DIm7WJS6ZKDYe5qFLPy+h4JFI9Bol5QmYC57mt3Fb00=' https://js.arcgis.com"
  expect(withScriptPolicy(page, config)).toContain(`${[own, source].filter(Boolean).join(' ')}; worker-src`)
})
