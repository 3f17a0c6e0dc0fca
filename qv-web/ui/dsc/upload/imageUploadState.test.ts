import type { TFunction } from 'i18next'
import { expect, it } from 'vitest'
import { getImageUploadStatusText, type ImageUploadState } from './imageUploadState'

const t = ((_: string, english: string) => english) as TFunction

it.each<[ImageUploadState['loading'], string | undefined, string | undefined]>([
  [undefined, undefined, undefined],
  [{ type: 'resizing' }, 'Resizing...', undefined],
  [{ type: 'uploading' }, 'Starting Upload...', '0%'],
  [{ type: 'uploading', progress: 0 }, 'Starting Upload...', '0%'],
  [{ type: 'uploading', progress: 45 }, 'Uploading (45%)', '45%'],
])('the upload status %j is shown as "%s", and as "%s" on small pictures', (loading, long, short) => {
  const state = { image: '', loading }
  expect([getImageUploadStatusText(state, t), getImageUploadStatusText(state, t, true)]).toEqual([long, short])
})
