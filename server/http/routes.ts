import { endLogin, loginWithCode, loginWithPassword, migrateLogin, refreshLogin, sendLoginCode } from '../account/login'
import { confirmCardPayment, createCardToken } from '../commerce/cardRoutes'
import { finishMerchantPage, showMerchant } from '../commerce/merchantPage'
import { handleWebhook } from '../commerce/paymentWebhook'
import { endSubscriptionMonth, showSubscriptions } from '../commerce/subscriptionsPage'
import { searchPictures } from '../external/images'
import { showPlace, suggestPlaces } from '../external/places'
import { showOutbox } from '../mail/outboxPage'
import { answerWallet } from '../quest/wallet'
import { isLocal, isPaymentSimulated, settings } from '../settings'
import { serveClient } from './clientFiles'
import { describeFile, receiveFile, serveFile } from './files'
import type { Handler } from './handler'
import { reportHealth } from './health'
import { serveTexts } from './translationFiles'

interface Route {
  path: RegExp
  /** GET by default. */
  method?: string
  /** For routes that depend on the settings, such as simulated services. */
  isAvailable?(): boolean
  handler: Handler
}

/** All HTTP routes except /graphql. The first match handles the request. */
export const routes: Route[] = [
  { path: /^\/health$/, handler: reportHealth },
  { path: /^\/api\/login$/, method: 'POST', handler: loginWithPassword },
  { path: /^\/api\/login\/sms\/send$/, method: 'POST', handler: sendLoginCode },
  { path: /^\/api\/login\/sms$/, method: 'POST', handler: loginWithCode },
  { path: /^\/api\/login\/migrate$/, method: 'POST', handler: migrateLogin },
  { path: /^\/api\/login\/refresh$/, method: 'POST', handler: refreshLogin },
  { path: /^\/api\/login\/end$/, method: 'POST', handler: endLogin },
  { path: /^\/upload$/, method: 'POST', handler: receiveFile },
  { path: /^\/files\/[^/]+\/metadata$/, handler: describeFile },
  { path: /^\/files\//, handler: serveFile },
  { path: /^\/api\/payments\/notices$/, isAvailable: () => settings.paymentAccount !== undefined, method: 'POST', handler: handleWebhook },
  { path: /^\/api\/payments\/token$/, isAvailable: isPaymentSimulated, method: 'POST', handler: createCardToken },
  { path: /^\/api\/payments\/confirm$/, isAvailable: isPaymentSimulated, method: 'POST', handler: confirmCardPayment },
  { path: /^\/payments\/merchant\//, isAvailable: isPaymentSimulated, handler: showMerchant },
  { path: /^\/payments\/merchant\//, isAvailable: isPaymentSimulated, method: 'POST', handler: finishMerchantPage },
  { path: /^\/payments$/, isAvailable: isPaymentSimulated, handler: showSubscriptions },
  { path: /^\/payments$/, isAvailable: isPaymentSimulated, method: 'POST', handler: endSubscriptionMonth },
  { path: /^\/api\/wallet\//, method: 'POST', handler: answerWallet },
  { path: /^\/locales\/[^/]+\/common\.json$/, handler: serveTexts },
  { path: /^\/places$/, handler: suggestPlaces },
  { path: /^\/places\//, handler: showPlace },
  { path: /^\/images\/search$/, handler: searchPictures },
  { path: /^\/outbox$/, isAvailable: isLocal, handler: showOutbox },
  { path: /^/, handler: serveClient },
]
