import { z } from 'zod'
import type { ImageUploadState } from './imageUploadState'

export const IMAGE_UPLOAD_STATE_SCHEMA: z.ZodType<ImageUploadState> = z.object({
  image: z.string(),
  loading: z
    .discriminatedUnion('type', [
      z.object({ type: z.literal('resizing') }),
      z.object({ type: z.literal('uploading'), progress: z.number().optional() }),
    ])
    .optional(),
})
