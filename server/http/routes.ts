import { endLogin, loginWithCode, loginWithPassword, migrateLogin, refreshLogin, sendLoginCode } from '../account/login'
import { confirmCardPayment, createCardToken } from '../commerce/cardCalls'
import { leaveMerchant, showMerchant } from '../commerce/merchantPage'
import { hearNotice } from '../commerce/paymentNotices'
import { endSubscriptionMonth, showSubscriptions } from '../commerce/subscriptionsPage'
import { showOutbox } from '../outboxPage'
import { searchPictures } from '../outside/images'
import { showPlace, suggestPlaces } from '../outside/places'
import { isLocal, playsPayments, settings } from '../settings'
import { answerWallet } from '../wallet'
import { serveClient } from './client'
import { describeFile, receiveFile, serveFile } from './files'
import type { Handler } from './handler'
import { tellHealth } from './health'
import { serveTexts } from './texts'

interface Route {
  path: RegExp
  /** GET when it is absent. */
  method?: string
  /** What plays a service for the person at this machine doesn't exist where others reach the town. */
  exists?(): boolean
  answer: Handler
}

/** What the server offers beside /graphql; the first match answers. */
export const routes: Route[] = [
  { path: /^\/health$/, answer: tellHealth },
  { path: /^\/api\/login$/, method: 'POST', answer: loginWithPassword },
  { path: /^\/api\/login\/sms\/send$/, method: 'POST', answer: sendLoginCode },
  { path: /^\/api\/login\/sms$/, method: 'POST', answer: loginWithCode },
  { path: /^\/api\/login\/migrate$/, method: 'POST', answer: migrateLogin },
  { path: /^\/api\/login\/refresh$/, method: 'POST', answer: refreshLogin },
  { path: /^\/api\/login\/end$/, method: 'POST', answer: endLogin },
  { path: /^\/upload$/, method: 'POST', answer: receiveFile },
  { path: /^\/files\/[^/]+\/metadata$/, answer: describeFile },
  { path: /^\/files\//, answer: serveFile },
  { path: /^\/api\/payments\/notices$/, exists: () => settings.paymentAccount !== undefined, method: 'POST', answer: hearNotice },
  { path: /^\/api\/payments\/token$/, exists: playsPayments, method: 'POST', answer: createCardToken },
  { path: /^\/api\/payments\/confirm$/, exists: playsPayments, method: 'POST', answer: confirmCardPayment },
  { path: /^\/payments\/merchant\//, exists: playsPayments, answer: showMerchant },
  { path: /^\/payments\/merchant\//, exists: playsPayments, method: 'POST', answer: leaveMerchant },
  { path: /^\/payments$/, exists: playsPayments, answer: showSubscriptions },
  { path: /^\/payments$/, exists: playsPayments, method: 'POST', answer: endSubscriptionMonth },
  { path: /^\/api\/wallet\//, method: 'POST', answer: answerWallet },
  { path: /^\/locales\/[^/]+\/common\.json$/, answer: serveTexts },
  { path: /^\/places$/, answer: suggestPlaces },
  { path: /^\/places\//, answer: showPlace },
  { path: /^\/images\/search$/, answer: searchPictures },
  { path: /^\/outbox$/, exists: isLocal, answer: showOutbox },
  { path: /^/, answer: serveClient },
]
