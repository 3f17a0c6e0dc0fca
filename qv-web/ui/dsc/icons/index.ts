export * from './firstIcons'
export type { IconProps } from './Icon'
export * from './icons'
export * from './pictograms'
