/** Which members hold a card's title depends on the version that wrote it: "1.0.2" is major, minor and patch. */
type Version = string | null | undefined

const isVersion = (version: Version): version is string => typeof version === 'string' && version.includes('.')

export const getMajorVersion = (version: Version) => (isVersion(version) ? Number(version.split('.')[0]) : -1)

/** 1 when the first is later, -1 when it is earlier. */
export function compareVersions(one: Version, other: Version): 1 | 0 | -1 {
  if (!isVersion(one) || !isVersion(other)) throw new Error('Invalid version strings')
  const [parts, otherParts] = [one, other].map((version) => version.split('.').map(Number))
  for (const index of [0, 1, 2]) {
    if (parts[index] !== otherParts[index]) return parts[index] > otherParts[index] ? 1 : -1
  }
  return 0
}

/** A card without a version is older than any. */
export const isVersionAtLeast = (version: Version, least: string) => isVersion(version) && compareVersions(version, least) >= 0
