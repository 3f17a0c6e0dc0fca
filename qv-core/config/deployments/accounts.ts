// Public keys and ids of accounts with external services. They are sent to every browser, so never put a secret here. If one is empty, the
// feature is off or uses the local server instead.

export const filestack = { api_key: '' }
export const unsplash = { access_key: '' }
export const googleMaps = { Maps_API_Key: '' }
export const sentry = { dsn: '' }
export const userflow = { api_key: '' }
export const stripe = { live: { client_api_key: '' }, test: { client_api_key: '' } }
export const locize = { projectId: '', referenceLng: 'en' }

export const analytics = {
  quorvane: { GA_ID: '' },
  development: { GA_ID: '' },
  verdance: { GA_ID: '' },
  tollgate: { GA_ID: '' },
  halvard: { GA_ID: '' },
  lumenCommons: { GA_ID: '' },
  tamberly: { GA_ID: '' },
}

export const push = { pushSenderID: 0, pushLogo: '/images/brands/quorvane/notification.png' }

const firebaseProject = {
  apiKey: '',
  authDomain: '',
  databaseURL: '',
  projectId: '',
  storageBucket: '',
  messagingSenderId: '',
  measurementId: '',
}
export const firebase = {
  quorvane: { ...firebaseProject, appId: '' },
  lumenCommons: { ...firebaseProject, appId: '' },
}
export const phoneApps = { quorvane: 'example.quorvane.app', lumenCommons: 'example.lumencommons.app' }

export const torus = {
  production: { verifier: 'quorvane', network: 'testnet' },
  staging: { verifier: 'staging-quorvane', network: 'testnet' },
}
export const ceramic = {
  production: { nodeEndpointUrl: '', contentFamily: 'Skyforge', definitions: { MyVerifiableCredentials: '' } },
  staging: { nodeEndpointUrl: '', contentFamily: 'Skyforge-local', definitions: { MyVerifiableCredentials: '' } },
}

const liveUpdateApps = { quorvane: '', verdance: '' }
export const liveUpdate = (app: keyof typeof liveUpdateApps, channel: string, updateMethod: 'none' | 'auto') => ({
  liveUpdate: { appId: liveUpdateApps[app], channel, debug: false, updateMethod },
})
