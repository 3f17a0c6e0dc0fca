import { cssUrl } from 'qv-core/config/urls'
import { type HTMLAttributes, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { Link, type LinkProps } from 'react-router'
import { getDefaultCoverImage } from './defaultImages'

interface ImageSet {
  src?: string
  /** The result of `getBackgroundImageSet`. */
  srcSet?: string
  /** Called if the picture fails to load. Without it a default picture is shown. */
  onFail?(): void
}

function useBackground<Element extends HTMLElement>({ src, srcSet, onFail }: ImageSet) {
  const element = useRef<Element>(null)
  const fail = useEffectEvent(() => {
    if (onFail) onFail()
    else element.current?.style.setProperty('background-image', cssUrl(getDefaultCoverImage()), 'important')
  })
  useLayoutEffect(() => {
    const { style } = element.current!
    style.removeProperty('background-image')
    if (src) style.setProperty('background-image', cssUrl(src), 'important')
    // Browsers without `image-set` use the plain URL.
    if (srcSet) style.setProperty('background-image', `image-set(${srcSet})`, 'important')
  }, [src, srcSet])
  useEffect(() => {
    if (!src) return
    // CSS doesn't report whether a background has loaded. This image uses the same URL, so nothing is loaded twice.
    const probe = new Image()
    probe.onerror = () => fail()
    if (srcSet) probe.srcset = srcSet.replace(/url\((.*?)\)/g, '$1')
    probe.src = src
    return () => {
      probe.onerror = null
    }
  }, [src, srcSet])
  return element
}

export function ImageSetBackground({ src, srcSet, onFail, ...props }: ImageSet & HTMLAttributes<HTMLDivElement>) {
  return <div {...props} ref={useBackground<HTMLDivElement>({ src, srcSet, onFail })} />
}

export function ImageSetBackgroundLink({ src, srcSet, onFail, ...props }: ImageSet & LinkProps) {
  return <Link {...props} ref={useBackground<HTMLAnchorElement>({ src, srcSet, onFail })} />
}
