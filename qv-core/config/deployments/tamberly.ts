import type { ConfigFile } from '../schema'
import * as accounts from './accounts.ts'
import { firebaseProjects, OFFLINE_WORKER, PRODUCTION_API, quorvane } from './quorvane.ts'
import { mainBrandColors, mainTemplates, metaInfo, navigation, OPTIONAL_POST_TYPES, sharedConfig } from './shared.ts'
import { halvardHubLive, lumenCommonsLive, TOLLGATE_DOMAIN, tollgateHubLive } from './whiteLabelSites.ts'

const siteNavigation = navigation(['groups', 'home', 'messages', 'notifications', 'profile'])

/** The quest edition, using the API of the main deployment. */
export const tamberlySfl: ConfigFile = {
  public: {
    ...sharedConfig,
    ...quorvane,
    ...mainBrandColors,
    ...mainTemplates,
    configName: 'tamberly-sfl',
    favicon: '/images/favicon/skyforge/favicon.ico',
    version: '4.31.0',
    metaInfo: metaInfo('Sky Forge', 'skyforge.tamberly.example', 'sky-forge', 'Sky Forge Season 1'),
    root_url: 'skyforge.tamberly.example',
    apiUrl: PRODUCTION_API,
    deep_link_domains: ['https://skyforge.tamberly.example'],
    optionalPostTypes: OPTIONAL_POST_TYPES,
    GATracking: accounts.analytics.tamberly,
    firebaseConfig: firebaseProjects('halvardhub'),
    torus: accounts.torus.production,
    filestack: { ...accounts.filestack, filePreview: true },
    defaultMembershipUrl: 'quorvane',
    restrictSignupToDefaultMembership: false,
    userSnap: false,
    userSnapTesterEmails: ['ada', 'ben', 'cleo', 'dev'].map((name) => `${name}@quorvane.example`),
    pwaServiceWorker: OFFLINE_WORKER,
    main_quest_url: 'sky-forge',
    slideMenu: { search: true, discover: true, rainbowRoad: true },
    secondaryNavigation: navigation(['treasures', 'simpleProfile'], ['treasures', 'myQuests', 'simpleProfile']),
    root_redirect: '/landing/sfl',
    root_redirect_loggedin: '/my-quests',
    private_route_redirect: '/landing/sfl',
    logout_redirect: '/landing/sfl',
    ceramic: accounts.ceramic.production,
    appflow: accounts.liveUpdate('quorvane', 'tamberly-sfl', 'auto'),
    domainBranding: {
      [TOLLGATE_DOMAIN]: { ...tollgateHubLive, secondaryNavigation: siteNavigation },
      halvardhub: { ...halvardHubLive, secondaryNavigation: siteNavigation },
      lumencommons: { ...lumenCommonsLive, secondaryNavigation: navigation(['home', 'messages', 'discover', 'notifications', 'profile']) },
    },
  },
}
