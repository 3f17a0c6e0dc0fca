import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'
import { describe, expect, it } from 'vitest'
import { fixImageRotation, toProgressiveJpeg } from '../files/fileNetwork'
import { changeImageQuality, fixImageUrl, generateImageSrcSet, getImageProvider, resizeAndChangeImageQuality } from './imageAddress'
import { IMAGE_PROVIDERS } from './imageProviders'

const at = (path: string) => `https://${FILE_CDN_HOST}/${path}`
const file = at('H')
const photo = 'https://images.unsplash.com/photo-1?ixid=7&q=90'

it('asks the own server for the width and the quality', () => {
  const own = '/files/0123/two%20owls.jpg'
  expect(resizeAndChangeImageQuality(own, 100, 1, { fix: true })).toBe(`${own}?width=100&quality=1`)
  expect(generateImageSrcSet(own, [200, 400], { fix: true })).toBe(`${own}?width=200 200w, ${own}?width=400 400w`)
})

describe('an address on the file network', () => {
  it.each([
    ['fixed', fixImageUrl(file, 'image/png'), 'rotate=deg:exif/auto_image/H'],
    ['fixed, of unknown type', fixImageUrl(file), 'rotate=deg:exif/auto_image/H'],
    ['fixed with a later rotation', fixImageUrl(at('pjpg/rotate=deg:exif/H'), 'image/gif'), 'rotate=deg:exif/pjpg/H'],
    ['fixed GIF as WebP', fixImageUrl(file, 'image/gif', true), 'rotate=deg:exif/output=format:webp/H'],
    [
      'small and coarse',
      resizeAndChangeImageQuality(file, 100, 1, { fix: true, mimetype: 'image/png' }),
      'rotate=deg:exif/quality=value:1/resize=width:100/auto_image/H',
    ],
    [
      'resized again',
      IMAGE_PROVIDERS.filestack.resizeUrl(at('rotate=deg:exif/resize=width:100/H'), 500),
      'rotate=deg:exif/resize=width:500/H',
    ],
    ['turned', fixImageRotation(at('resize=width:9/H')), 'rotate=deg:exif/resize=width:9/H'],
    ['turned twice', fixImageRotation(fixImageRotation(file)), 'rotate=deg:exif/H'],
    ['progressive', toProgressiveJpeg(file), 'pjpg/H'],
  ])('%s', (_, url, path) => expect(url).toBe(at(path)))

  it('offers widths', () => {
    expect(generateImageSrcSet(file, [200, 400], { fix: true, mimetype: 'image/png' })).toBe(
      `${at('rotate=deg:exif/resize=width:200/auto_image/H')} 200w, ${at('rotate=deg:exif/resize=width:400/auto_image/H')} 400w`,
    )
    expect(generateImageSrcSet(changeImageQuality(file, 75), [100], { fix: true, webp: true, mimetype: 'image/gif' })).toBe(
      `${at('rotate=deg:exif/resize=width:100/quality=value:75/output=format:webp/H')} 100w`,
    )
  })
})

it('sets the query parameters of a photo from the image search and keeps the others', () => {
  expect(changeImageQuality(photo, 75)).toBe('https://images.unsplash.com/photo-1?ixid=7&q=75')
  expect(generateImageSrcSet(photo, [200], { fix: true })).toBe('https://images.unsplash.com/photo-1?ixid=7&q=90&w=200&auto=format 200w')
})

it.each(['/images/defaults/cover_images/CoverPhoto-1.jpg', '/images/river.jpg', 'https://example.org/a.png', ''])(
  'leaves "%s" as it is',
  (url) => {
    expect(getImageProvider(url)).toBeNull()
    expect([
      fixImageUrl(url),
      changeImageQuality(url, 5),
      resizeAndChangeImageQuality(url, 9, 9),
      generateImageSrcSet(url, [1, 2]),
      fixImageRotation(url),
    ]).toEqual(Array(5).fill(url))
  },
)
