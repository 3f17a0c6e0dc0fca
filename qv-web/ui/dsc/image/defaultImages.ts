/** For cards, groups and people without a picture: the same name always gets the same one. */
const covers = (number: number) => `/images/defaults/cover_images/CoverPhoto-${number}.jpg`
const thumbs = (name: string) => `/images/defaults/thumbs/${name}.jpg`

const COVERS = Array.from({ length: 41 }, (_, index) => covers(index + 1))

/** Sky and land of the default covers, which come in eight lights: nobody loads a whole picture for two colours. */
const LIGHTS = [
  '#8ac5f3, #1f7c4d',
  '#5b7fd6, #563f83',
  '#9ddcd6, #2f8d8d',
  '#35508f, #182c52',
  '#f7b98b, #a9613a',
  '#7fb0ea, #5f7fb3',
  '#f08fa0, #7d3f6b',
  '#74c7ea, #7b8f2e',
]

export function getDefaultCoverColours(cover: string) {
  const number = /\/CoverPhoto-(\d+)\.jpg$/.exec(cover)?.[1]
  return number && `linear-gradient(${LIGHTS[Number(number) % LIGHTS.length]})`
}

export const getDefaultCoverImages = () => COVERS

export const getDefaultCoverImage = (title?: unknown) => covers(typeof title === 'string' && title ? (title.charCodeAt(0) % 40) + 1 : 14)

export function getDefaultThumbImage(title?: unknown) {
  const letter = typeof title === 'string' ? /^[a-z]/i.exec(title)?.[0] : undefined
  return thumbs(letter ? `Default-${letter.toUpperCase()}` : 'Default5-RAINBOW')
}

export const getDefaultProfileImage = () => thumbs('user/Profile1-Black')
