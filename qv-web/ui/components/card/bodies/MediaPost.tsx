import type { CardBodyProps } from '../cardKinds'
import { MediaCardBody } from './MediaCardBody'
import { MediaCardSource } from './MediaCardSource'

/** Something to look at below what was written about it. */
export const MediaPost = ({ media, onLoad, ...props }: CardBodyProps) => (
  <>
    <MediaCardSource {...props} />
    <MediaCardBody card={props.card} media={media} maxWidth={props.maxWidth} onLoad={onLoad} />
  </>
)
