import { type Pixels, resampleBilinear } from './resampleBilinear'

addEventListener('message', ({ data: { source, target, scale } }: MessageEvent<{ source: Pixels; target: Pixels; scale: number }>) => {
  resampleBilinear(source, target, scale)
  postMessage(target.data, { transfer: [target.data.buffer] })
})
