interface StoredNames {
  facebookProfile?: string | null
  twitterProfile?: string | null
  instagramProfile?: string | null
  linkedInProfile?: string | null
}

const NETWORKS = [
  { field: 'facebookProfile', name: 'Facebook', site: 'https://www.facebook.com/' },
  { field: 'twitterProfile', name: 'Twitter', site: 'https://twitter.com/' },
  { field: 'instagramProfile', name: 'Instagram', site: 'https://www.instagram.com/' },
  { field: 'linkedInProfile', name: 'LinkedIn', site: 'https://www.linkedin.com/in/' },
] as const

/** Links to a person's social profiles. Most people store their user name, some the full URL. */
export const getSocialPages = (profile: StoredNames | null | undefined) =>
  NETWORKS.flatMap(({ field, name, site }) => {
    const stored = profile?.[field]?.trim()
    if (!stored) return []
    return [{ name, to: /^https?:\/\//i.test(stored) ? stored : site + encodeURI(stored.replace(/^[@/]+/, '')) }]
  })
