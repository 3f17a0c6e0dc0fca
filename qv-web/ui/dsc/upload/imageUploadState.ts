import type { TFunction } from 'i18next'

/** A picture during its upload. The local file is shown until there is a URL. */
export interface ImageUploadState {
  image: string
  loading?: { type: 'resizing' } | { type: 'uploading'; progress?: number }
}

export function getImageUploadStatusText({ loading }: ImageUploadState, t: TFunction, short = false): string | undefined {
  const progress = loading?.type === 'uploading' ? (loading.progress ?? 0) : 0
  if (short) return loading?.type === 'uploading' ? `${progress}%` : undefined
  if (loading?.type === 'resizing') return t('common:global.loading.resizing', 'Resizing...')
  if (progress > 0) return `${t('common:global.loading.uploading', 'Uploading')} (${progress}%)`
  return loading && t('common:global.loading.starting_upload', 'Starting Upload...')
}
