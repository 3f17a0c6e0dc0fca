import i18next, { type BackendModule, type ReadCallback } from 'i18next'
import { serverUrl } from 'qv-core/client/serverUrl'
import { logger } from 'qv-core/services/logger'
import { initReactI18next, setI18n } from 'react-i18next'

/** A hash of the English texts; changes with the build. */
declare const __TEXTS_VERSION__: string

const log = logger('translations')

const LOCALES =
  'en-US en-GB af-ZA am-ET ar-AE bg-BG bn-IN ca-ES cs-CZ cy-GB da-DK de-DE el-GR es-ES et-EE eu-ES fa-IR fi-FI fr-FR gu-IN ' +
  'hi-IN hr-HR hy-AM id-ID is-IS it-IT ja-JP ka-GE km-KH kn-IN ko-KR lo-LA lt-LT lv-LV ml-IN mr-IN ms-MY my-MM nl-NL nn-NO ' +
  'or-IN pa-IN pl-PL ro-RO ru-RU sk-SK sl-SI sv-SE sw-TZ ta-IN te-IN th-TH tr-TR uk-UA ur-PK vi-VN zh-CN sr-Latn-RS'

/** The server's language code for each locale. Other codes are used as they are. */
export const LOCALE_TO_LANGUAGE: Record<string, string> = {
  ...Object.fromEntries(LOCALES.split(' ').map((locale) => [locale, locale.split('-')[0]])),
  'nn-NO': 'no',
}

type Texts = Record<string, unknown>

const MAX_AGE = 7 * 24 * 60 * 60 * 1000
const CACHE_VERSION = `343.${__TEXTS_VERSION__}`

const cacheKey = (language: string) => `texts.${language}`

function readCached(language: string): Texts | undefined {
  try {
    const { version, time, texts } = JSON.parse(localStorage.getItem(cacheKey(language)) ?? '{}')
    return version === CACHE_VERSION && Date.now() - time < MAX_AGE ? texts : undefined
  } catch {
    return undefined
  }
}

function writeCached(language: string, texts: Texts) {
  try {
    localStorage.setItem(cacheKey(language), JSON.stringify({ version: CACHE_VERSION, time: Date.now(), texts }))
  } catch {
    // The storage is full: the texts are loaded over the network next time.
  }
}

const requests = new Map<string, Promise<Texts>>()

/** One request per language, even if several locales need it. */
function fetchTexts(language: string): Promise<Texts> {
  const request =
    requests.get(language) ??
    fetch(serverUrl(`locales/${language}/common.json?lng=${language}&v=3.1.77`)).then(async (response) => {
      if (!response.ok) throw new Error(`No texts for ${language}: ${response.status}`)
      const texts = await response.json()
      // Any other status marks placeholder texts, sent while the real ones aren't available.
      if (response.status === 200) writeCached(language, texts)
      return texts
    })
  requests.set(language, request)
  return request.finally(() => requests.delete(language))
}

let isEnglishLoading = false

/** Nearly all English texts are in the code, so the page is shown without waiting for the others. */
function loadEnglishLater(locale: string, namespace: string, show: ReadCallback) {
  isEnglishLoading = true
  show(null, {})
  fetchTexts('en')
    .catch((error) => {
      log.warn(error)
      return {}
    })
    .then((texts) => {
      isEnglishLoading = false
      i18next.addResourceBundle(locale, namespace, texts)
    })
}

const backend: BackendModule = {
  type: 'backend',
  init: () => undefined,
  read(locale, namespace, callback) {
    const language = LOCALE_TO_LANGUAGE[locale] ?? locale
    const cached = readCached(language)
    if (cached) callback(null, cached)
    else if (language === 'en') loadEnglishLater(locale, namespace, callback)
    else
      fetchTexts(language).then(
        (texts) => callback(null, texts),
        (error) => callback(error, false),
      )
  },
}

function saveLanguage(locale: string) {
  // Screen readers need the language, and the layout its direction.
  Object.assign(document.documentElement, { lang: locale.trim(), dir: i18next.dir(locale) })
  localStorage.setItem('language', locale)
  document.cookie = `language=${encodeURIComponent(locale)}; max-age=600; path=/; samesite=lax`
}

/** Sets up the global i18next instance; `onReady` is called when it can translate. */
export function initI18n(onReady: () => void) {
  i18next.on('languageChanged', saveLanguage)
  i18next
    .use(backend)
    .use(initReactI18next)
    .init(
      {
        ns: 'common',
        defaultNS: 'common',
        lng: 'en-US',
        fallbackLng: 'en',
        load: 'currentOnly',
        initAsync: false,
        showSupportNotice: false,
        interpolation: { escapeValue: false },
        react: { useSuspense: false, bindI18nStore: 'added' },
        // Cards may have a text of their own in place of a key. Such a text isn't found, so return it unchanged, including anything before
        // a colon.
        appendNamespaceToMissingKey: true,
        // While English texts are loading, show nothing instead of a key.
        parseMissingKeyHandler: (key, english) => english ?? (isEnglishLoading ? '' : key.replace(/^common:/, '')),
      },
      onReady,
    )
  avoidInstanceCopies()
}

/**
 * Speeds up translation: long lists translate thousands of texts while the user scrolls. This depends on how i18next works inside: run
 * `npm test qv-web/app/translations` after every update of `i18next` or `react-i18next`.
 */
function avoidInstanceCopies() {
  // `useTranslation` copies all own properties of the instance in every component. This object inherits them, so none are copied.
  setI18n(Object.create(i18next))
  // i18next would format the language code with `Intl` for every text. Our codes are already in the right form.
  i18next.services.languageUtils.formatLanguageCode = (code: string) => code
}
