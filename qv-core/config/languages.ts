/** The folders of `texts`. */
declare const __LANGUAGES__: readonly string[]

export const TRANSLATED_LANGUAGES = __LANGUAGES__
