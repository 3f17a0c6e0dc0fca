import { type PointerEvent, use, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import { IconButton } from '../button/IconButton'
import { RefreshIcon } from '../icons'
import { Slider } from '../input/Slider'
import { CloseGuardContext } from '../overlay/useCloseGuard'
import { useModal } from '../overlay/useModal'
import { type Crop, cropRegion, dragCrop, drawCrop, WHOLE_PICTURE } from './cropPicture'
import './FileCropper.css'
import type { Uploads } from './uploads'

const FRAME_WIDTH = 640
const MAX_WIDTH = 3000

interface FileCropperProps {
  files: File[]
  aspectRatio: number
  /** Uploads the cropped pictures and resolves to whether that succeeded. Closing the cropper cancels the upload. */
  upload(files: File[], uploads: Uploads): Promise<boolean>
}

interface Picture {
  file: File
  image: HTMLImageElement
  crop: Crop
}

async function cropFile({ file, image, crop }: Picture, aspectRatio: number): Promise<File> {
  const canvas = document.createElement('canvas')
  const { width } = cropRegion({ width: image.naturalWidth, height: image.naturalHeight }, crop, aspectRatio)
  drawCrop(canvas, image, crop, Math.min(width, MAX_WIDTH), aspectRatio)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, file.type, 0.95))
  return blob ? new File([blob], file.name, { type: blob.type }) : file
}

/** Lets the user crop one picture after the other to the given aspect ratio. */
export function FileCropper({ files, aspectRatio, upload }: FileCropperProps) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const { uploads } = use(CloseGuardContext)
  const canvas = useRef<HTMLCanvasElement>(null)
  const [pictures, setPictures] = useState<Picture[]>([])
  const [unreadable, setUnreadable] = useState<File[]>([])
  const [current, setCurrent] = useState(0)
  const [isUploading, setIsUploading] = useState(false)
  const picture = pictures[current]
  /** The crop and the pointer's position when the drag began. */
  const dragStart = useRef({ crop: WHOLE_PICTURE, x: 0, y: 0 })

  useEffect(() => {
    const objectUrls = files.map((file) => URL.createObjectURL(file))
    const loading = files.map(async (file, index) => {
      const image = new Image()
      image.src = objectUrls[index]
      await image.decode()
      return { file, image, crop: WHOLE_PICTURE }
    })
    Promise.allSettled(loading).then((loaded) => {
      setPictures(loaded.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : [])))
      setUnreadable(files.filter((_, index) => loaded[index].status === 'rejected'))
    })
    return () => {
      for (const objectUrl of objectUrls) URL.revokeObjectURL(objectUrl)
    }
  }, [files])

  useEffect(() => {
    if (picture && canvas.current) drawCrop(canvas.current, picture.image, picture.crop, FRAME_WIDTH, aspectRatio)
  }, [picture, aspectRatio])

  const setCrop = (crop: Crop) => setPictures(pictures.with(current, { ...picture, crop }))

  function startDrag({ currentTarget, pointerId, clientX: x, clientY: y }: PointerEvent<HTMLCanvasElement>) {
    if (!picture) return
    currentTarget.setPointerCapture(pointerId)
    dragStart.current = { crop: picture.crop, x, y }
  }

  function drag({ currentTarget, pointerId, clientX, clientY }: PointerEvent<HTMLCanvasElement>) {
    if (!currentTarget.hasPointerCapture(pointerId)) return
    const { crop, x, y } = dragStart.current
    const { naturalWidth: width, naturalHeight: height } = picture.image
    const dragged = { x: (clientX - x) / currentTarget.clientWidth, y: (clientY - y) / currentTarget.clientHeight }
    setCrop(dragCrop({ width, height }, crop, aspectRatio, dragged))
  }

  async function finish() {
    setIsUploading(true)
    const cropped = await Promise.all(pictures.map((each) => cropFile(each, aspectRatio)))
    if (await upload(cropped, uploads)) closeModal()
    setIsUploading(false)
  }

  return (
    <section className="file-cropper">
      <h2>{t('common:imports.qvWeb.ui.dsc.upload.FileCropper.title', 'Crop')}</h2>
      <canvas ref={canvas} style={{ aspectRatio }} onPointerDown={startDrag} onPointerMove={drag} />
      {picture && (
        <div className="file-cropper-controls">
          <Slider
            value={picture.crop.zoom}
            min={1}
            max={4}
            step={0.1}
            displayValue={`${Math.round(picture.crop.zoom * 100)}%`}
            hideInlineDisplay
            onChange={(zoom) => setCrop({ ...picture.crop, zoom })}
          />
          <IconButton
            data-repeatable
            label={t('common:imports.qvWeb.ui.dsc.upload.FileCropper.rotate', 'Rotate')}
            onClick={() => setCrop({ ...WHOLE_PICTURE, quarterTurns: picture.crop.quarterTurns + 1 })}
          >
            <RefreshIcon />
          </IconButton>
        </div>
      )}
      {pictures.length > 1 && (
        <div className="file-cropper-strip">
          {pictures.map(({ file, image }, index) => (
            <button key={image.src} type="button" aria-label={file.name} aria-pressed={index === current} onClick={() => setCurrent(index)}>
              <img src={image.src} alt="" />
            </button>
          ))}
        </div>
      )}
      {unreadable.map(({ name }) => (
        <p key={name} role="alert">
          {t('common:unreadable_picture', { defaultValue: "{{name}} can't be shown. Please choose a JPEG or PNG file.", name })}
        </p>
      ))}
      <Button loading={isUploading} disabled={pictures.length === 0} onClick={finish}>
        {t('common:global.verbs.upload', 'Upload')}
      </Button>
    </section>
  )
}
