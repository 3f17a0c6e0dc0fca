import { fixImageRotation } from 'qv-core/services/files/fileCdn'
import { type CSSProperties, useState } from 'react'
import './Avatar.css'
import { getBackgroundImageSet } from './backgroundImageSet'
import { ImageSetBackground } from './ImageSetBackground'

interface AvatarProps {
  name?: string | null
  picture?: string | null
  size?: number
  /** People have round pictures, everything else square ones. */
  isPerson?: boolean
}

/** A picture, or the initials on a colour derived from the name. */
export function Avatar({ name, picture, size = 40, isPerson = true }: AvatarProps) {
  const [failedPicture, setFailedPicture] = useState<string | null>()
  const shown = picture === failedPicture ? undefined : picture
  const [src, srcSet] = getBackgroundImageSet(fixImageRotation(shown), size)
  const style = {
    '--avatar-size': `${size}px`,
    '--avatar-hue': hueOf(name ?? ''),
  } as CSSProperties
  return (
    <ImageSetBackground
      aria-hidden="true"
      className={isPerson ? 'avatar' : 'avatar avatar-square'}
      style={style}
      src={src}
      srcSet={srcSet}
      onFail={() => setFailedPicture(picture)}
    >
      {!shown && initialsOf(name ?? '')}
    </ImageSetBackground>
  )
}

/** "Noor Bakker" gives "NB". */
export function initialsOf(name: string): string {
  const words = name.split(/\s+/).filter((word) => /^[\p{L}\p{N}]/u.test(word))
  const chosen = words.length > 1 ? [words[0], words.at(-1)!] : words
  return chosen.map((word) => [...word][0].toUpperCase()).join('')
}

/** Hues from green through blue and red to orange. Yellow is left out, because it would look brown at this lightness. */
const hueOf = (name: string) => 140 + [...name].reduce((hue, letter) => (hue * 31 + letter.codePointAt(0)!) % 270, 210)
