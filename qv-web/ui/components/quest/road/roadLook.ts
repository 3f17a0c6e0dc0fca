import { cssUrl } from 'qv-core/config/urls'
import type { RainbowRoadFragment } from 'qv-core/graphql/card/generated/fragments'
import type { CSSProperties } from 'react'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'

// Turns the settings of a road, stored or in a preview, into CSS variables and classes.

type RoadSettings = NonNullable<RainbowRoadFragment['rainbowRoadSettings']>
type SectionLook = Partial<Pick<NonNullable<RoadSettings['header']>, 'color' | 'darkMode' | 'image'>> | null
export type NodeLook = Partial<NonNullable<RoadSettings['nodes']>> | null

export type RoadLook = { font?: RoadSettings['font']; header?: SectionLook; body?: SectionLook } | null | undefined

const LIGHT = 'var(--color-grayscale-background)'
const DARK = 'var(--color-grayscale-body)'

/** The URL of a picture in a road's settings. An empty text stands for the default cover for the title. */
export const getRoadPicture = (image: string | null | undefined, title?: string | null) =>
  typeof image === 'string' ? image || getDefaultCoverImage(title) : undefined

const getSectionColors = (name: string, { color, darkMode }: NonNullable<SectionLook>) =>
  darkMode
    ? { [`--rr-${name}-color`]: color || DARK, [`--rr-${name}-text-color`]: LIGHT }
    : { [`--rr-${name}-color`]: LIGHT, [`--rr-${name}-text-color`]: color || DARK }

export function getRoadStyle(look: RoadLook, title?: string | null): CSSProperties & Record<`--rr-${string}`, string> {
  const body = getRoadPicture(look?.body?.image, title)
  return {
    ...getSectionColors('header', look?.header ?? {}),
    ...getSectionColors('body', look?.body ?? {}),
    ...(body && { '--rr-body-image': cssUrl(body) }),
  }
}

const join = (...names: (string | false | null | undefined)[]) => names.filter(Boolean).join(' ')

export const hasHeaderPicture = (look: RoadLook) => typeof look?.header?.image === 'string'

export const getRoadClass = (look: RoadLook) =>
  join('rainbow-road', `${look?.font || 'default'}-font`, hasHeaderPicture(look) && 'header-img-set')

export const getNodeClass = (look: NodeLook | undefined) =>
  join(
    'rainbow-road-node',
    `${look?.circleSize || 'medium'}-circle`,
    `${look?.lineStyle || 'solid'}-line`,
    look?.outline ? 'outline' : 'no-outline',
    look?.winding && 'winding',
  )

export const getNodeStyle = (look: NodeLook | undefined) => ({ '--rr-node-line-color': look?.lineColor || DARK }) as CSSProperties

/** The round button at the start of a road. */
export const getMainNodeClass = (look: NodeLook | undefined, more?: string | false) =>
  join('rainbow-road-node main no-outline', `${look?.circleSize || 'medium'}-circle`, typeof look?.icon === 'string' && 'nobg', more)
