/** The languages that have a folder in `texts`. */
declare const __LANGUAGES__: readonly string[]

export const TRANSLATED_LANGUAGES = __LANGUAGES__

/** Whether the server has a translation service. It adds this tag to the page if so. */
export const isTranslated = () => document.querySelector('meta[name="translations"]') !== null
