import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'
import { describe, expect, it } from 'vitest'
import { fixImageRotation, toProgressiveJpeg } from '../files/fileCdn'
import { IMAGE_PROVIDERS } from './imageProviders'
import { changeImageQuality, fixImageUrl, generateImageSrcSet, getImageProvider, resizeAndChangeImageQuality } from './imageUrls'

const at = (path: string) => `https://${FILE_CDN_HOST}/${path}`
const file = at('H')
const photo = 'https://images.unsplash.com/photo-1?ixid=7&q=90'

it('the URL of a picture on our own server gets parameters for width and quality', () => {
  const own = '/files/0123/two%20owls.jpg'
  expect(resizeAndChangeImageQuality(own, 100, 1, { fix: true })).toBe(`${own}?width=100&quality=1`)
  expect(generateImageSrcSet(own, [200, 400], { fix: true })).toBe(`${own}?width=200 200w, ${own}?width=400 400w`)
})

describe('a picture of the file service', () => {
  it.each([
    ['is rotated as its metadata says and compressed', fixImageUrl(file, 'image/png'), 'rotate=deg:exif/auto_image/H'],
    ['is compressed if the file type is unknown', fixImageUrl(file), 'rotate=deg:exif/auto_image/H'],
    ['is only rotated once when it is fixed again', fixImageUrl(at('pjpg/rotate=deg:exif/H'), 'image/gif'), 'rotate=deg:exif/pjpg/H'],
    [
      'is converted from GIF to WebP if the browser supports it',
      fixImageUrl(file, 'image/gif', true),
      'rotate=deg:exif/output=format:webp/H',
    ],
    [
      'is requested in the given width and quality',
      resizeAndChangeImageQuality(file, 100, 1, { fix: true, mimetype: 'image/png' }),
      'rotate=deg:exif/quality=value:1/resize=width:100/auto_image/H',
    ],
    [
      'is requested in a new width instead of an earlier one',
      IMAGE_PROVIDERS.filestack.resizeUrl(at('rotate=deg:exif/resize=width:100/H'), 500),
      'rotate=deg:exif/resize=width:500/H',
    ],
    ['is rotated before it is resized', fixImageRotation(at('resize=width:9/H')), 'rotate=deg:exif/resize=width:9/H'],
    ['is only rotated once', fixImageRotation(fixImageRotation(file)), 'rotate=deg:exif/H'],
    ['is requested as a progressive JPEG', toProgressiveJpeg(file), 'pjpg/H'],
  ])('%s', (_, url, path) => expect(url).toBe(at(path)))

  it('has a srcset with all given widths', () => {
    expect(generateImageSrcSet(file, [200, 400], { fix: true, mimetype: 'image/png' })).toBe(
      `${at('rotate=deg:exif/resize=width:200/auto_image/H')} 200w, ${at('rotate=deg:exif/resize=width:400/auto_image/H')} 400w`,
    )
    expect(generateImageSrcSet(changeImageQuality(file, 75), [100], { fix: true, webp: true, mimetype: 'image/gif' })).toBe(
      `${at('rotate=deg:exif/resize=width:100/quality=value:75/output=format:webp/H')} 100w`,
    )
  })
})

it('the URL of a photo from the image search gets width and quality, and keeps its other parameters', () => {
  expect(changeImageQuality(photo, 75)).toBe('https://images.unsplash.com/photo-1?ixid=7&q=75')
  expect(generateImageSrcSet(photo, [200], { fix: true })).toBe('https://images.unsplash.com/photo-1?ixid=7&q=90&w=200&auto=format 200w')
})

it.each(['/images/defaults/cover_images/CoverPhoto-1.jpg', '/images/river.jpg', 'https://example.org/a.png', ''])(
  'the URL "%s" belongs to no image service and stays unchanged',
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
