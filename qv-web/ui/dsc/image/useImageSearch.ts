import { type FoundImage, searchImages } from 'qv-core/services/images/imageSearch'
import { logger } from 'qv-core/services/logger'
import { useEffect, useState } from 'react'

const SEARCH_DELAY = 1000

const log = logger('dsc/image/useImageSearch')

/** Photos that match a text. The search runs when the user pauses typing. */
export function useImageSearch(text: string) {
  const [images, setImages] = useState<FoundImage[]>()

  useEffect(() => {
    setImages(undefined)
    if (!text) return
    const request = new AbortController()
    const timer = setTimeout(async () => {
      try {
        setImages(await searchImages(text, request.signal))
      } catch (error) {
        if (request.signal.aborted) return
        log.error('Error getting Unsplash images', error)
        setImages([])
      }
    }, SEARCH_DELAY)
    return () => {
      clearTimeout(timer)
      request.abort()
    }
  }, [text])

  return { images, isSearching: text !== '' && !images }
}
