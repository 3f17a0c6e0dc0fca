import { cssUrl } from 'qv-core/config/addresses'
import { type HTMLAttributes, useLayoutEffect, useRef } from 'react'
import { Link, type LinkProps } from 'react-router'

interface ImageSet {
  src?: string
  /** As `getBackgroundImageSet` gives it. */
  srcSet?: string
}

function useBackground<Element extends HTMLElement>({ src, srcSet }: ImageSet) {
  const element = useRef<Element>(null)
  useLayoutEffect(() => {
    const { style } = element.current!
    style.removeProperty('background-image')
    if (src) style.setProperty('background-image', cssUrl(src), 'important')
    // A browser that knows no image sets keeps the plain address.
    if (srcSet) style.setProperty('background-image', `image-set(${srcSet})`, 'important')
  }, [src, srcSet])
  return element
}

export function ImageSetBackground({ src, srcSet, ...props }: ImageSet & HTMLAttributes<HTMLDivElement>) {
  return <div {...props} ref={useBackground<HTMLDivElement>({ src, srcSet })} />
}

export function ImageSetBackgroundLink({ src, srcSet, ...props }: ImageSet & LinkProps) {
  return <Link {...props} ref={useBackground<HTMLAnchorElement>({ src, srcSet })} />
}
