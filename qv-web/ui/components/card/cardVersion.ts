/** The format version of a card, as "major.minor.patch". It determines which fields hold the title. */
type Version = string | null | undefined

const isVersion = (version: Version): version is string => typeof version === 'string' && version.includes('.')

export const getMajorVersion = (version: Version) => (isVersion(version) ? Number(version.split('.')[0]) : -1)

/** 1 if the first version is later, -1 if it is earlier. */
export function compareVersions(one: Version, other: Version): 1 | 0 | -1 {
  if (!isVersion(one) || !isVersion(other)) throw new Error('Invalid version strings')
  const [parts, otherParts] = [one, other].map((version) => version.split('.').map(Number))
  for (const index of [0, 1, 2]) {
    if (parts[index] !== otherParts[index]) return parts[index] > otherParts[index] ? 1 : -1
  }
  return 0
}

/** A card without a version counts as older than any version. */
export const isVersionAtLeast = (version: Version, minimum: string) => isVersion(version) && compareVersions(version, minimum) >= 0
