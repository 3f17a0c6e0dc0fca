interface WhitelabelEntry {
  /** A translation key. */
  _id: string
  value?: string | null
}

/** The translation key, or the wording with which a card or group replaces it. */
export const getWhitelabelVerbage = (key: string, entries: readonly WhitelabelEntry[] | null | undefined): string =>
  entries?.find((entry) => entry._id === key)?.value ?? key
