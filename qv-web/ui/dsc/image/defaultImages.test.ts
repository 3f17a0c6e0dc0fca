import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'
import { expect, it } from 'vitest'
import { getBackgroundImageSet } from './backgroundImageSet'
import { getDefaultCoverImage, getDefaultThumbImage } from './defaultImages'

it.each([
  [undefined, 'CoverPhoto-14', 'Default5-RAINBOW'],
  ['', 'CoverPhoto-14', 'Default5-RAINBOW'],
  [7, 'CoverPhoto-14', 'Default5-RAINBOW'],
  ['a', 'CoverPhoto-18', 'Default-A'],
  ['zoo', 'CoverPhoto-3', 'Default-Z'],
  ['7 wells', 'CoverPhoto-16', 'Default5-RAINBOW'],
  ['École', 'CoverPhoto-2', 'Default5-RAINBOW'],
])('a card with the title "%s" has the default cover %s and the default thumbnail %s', (title, cover, thumb) => {
  expect(getDefaultCoverImage(title)).toContain(`/${cover}.jpg`)
  expect(getDefaultThumbImage(title)).toContain(`/${thumb}.jpg`)
})

it('a background picture has a version for each screen density, except for GIFs and pictures on other hosts', () => {
  const address = (path: string) => `https://${FILE_CDN_HOST}/${path}`
  const [src, srcSet] = getBackgroundImageSet(address('H'))
  expect(src).toBe(address('rotate=deg:exif/quality=value:75/resize=width:300/auto_image/H'))
  expect(srcSet).toMatch(/^url\(\S+width:300\/auto_image\/H\) 1x, .* 2x, .* 3x, url\(\S+width:1200\/auto_image\/H\) 4x$/)
  expect(getBackgroundImageSet(address('H.gif'))).toEqual([address('H.gif')])
  expect(getBackgroundImageSet('/images/a.jpg')).toEqual(['/images/a.jpg'])
  expect(getBackgroundImageSet(null)).toEqual([])
})
