// Default pictures for cards, groups and people. The same name always gets the same picture.

const covers = (number: number) => `/images/defaults/cover_images/CoverPhoto-${number}.jpg`
const thumbs = (name: string) => `/images/defaults/thumbs/${name}.jpg`

const COVERS = Array.from({ length: 41 }, (_, index) => covers(index + 1))

export const getDefaultCoverImages = () => COVERS

export const getDefaultCoverImage = (title?: unknown) => covers(typeof title === 'string' && title ? (title.charCodeAt(0) % 40) + 1 : 14)

export function getDefaultThumbImage(title?: unknown) {
  const letter = typeof title === 'string' ? /^[a-z]/i.exec(title)?.[0] : undefined
  return thumbs(letter ? `Default-${letter.toUpperCase()}` : 'Default5-RAINBOW')
}

export const getDefaultProfileImage = () => thumbs('user/Profile1-Black')
