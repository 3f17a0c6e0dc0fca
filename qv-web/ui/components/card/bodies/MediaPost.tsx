import type { CardBodyProps } from '../cardKinds'
import { MediaCardBody } from './MediaCardBody'
import { MediaCardSource } from './MediaCardSource'

/** The author and text of a post, followed by its media. */
export const MediaPost = ({ media, onLoad, ...props }: CardBodyProps) => (
  <>
    <MediaCardSource {...props} />
    <MediaCardBody card={props.card} media={media} maxWidth={props.maxWidth} onLoad={onLoad} />
  </>
)
