/** The folders of `texts`. */
declare const __LANGUAGES__: readonly string[]

export const TRANSLATED_LANGUAGES = __LANGUAGES__

/** The server has a translation service behind it, and says so in the page. */
export const isTranslated = () => document.querySelector('meta[name="translations"]') !== null
