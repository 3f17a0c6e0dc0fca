import { useState } from 'react'
import { Button } from '../button/Button'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { UploadIcon } from '../icons'
import { getDefaultCoverImage } from '../image/defaultImages'
import { FileUploader } from './FileUploader'
import { ImageDropZoneUploader } from './ImageDropZoneUploader'
import { ImageUpload } from './ImageUpload'
import type { ImageUploadState } from './imageUploadState'
import { useFilePicker } from './useFilePicker'

const COVER = getDefaultCoverImage('River Commons')
const FRAME = { width: 180, height: 180, display: 'grid' }
const STATES: Record<string, ImageUploadState> = {
  resting: { image: COVER },
  resizing: { image: COVER, loading: { type: 'resizing' } },
  uploading: { image: COVER, loading: { type: 'uploading', progress: 45 } },
}

function Uploads() {
  const [picture, setPicture] = useState<ImageUploadState>({ image: COVER })
  const [form, setForm] = useState<Record<string, string>>({ thumb: COVER })
  const openPicker = useFilePicker()
  const [squares, setSquares] = useState(0)
  const update = (change: Record<string, string>) => setForm({ ...form, ...change })
  const noChange = () => undefined
  return (
    <>
      <Specimens title="ImageUpload">
        <Specimen name="try it">
          <div style={FRAME}>
            <ImageUpload state={picture} setState={setPicture} loaderSize={80} />
          </div>
        </Specimen>
        {Object.entries(STATES).map(([name, state]) => (
          <Specimen key={name} name={name}>
            <div style={FRAME}>
              <ImageUpload state={state} setState={noChange} loaderSize={80} />
            </div>
          </Specimen>
        ))}
      </Specimens>
      <Specimens title="ImageDropZoneUploader">
        <Specimen wide name="drop a picture, or click">
          <ImageDropZoneUploader target="thumb" currentImage={form.thumb} handleUpdateState={update} />
        </Specimen>
      </Specimens>
      <Specimens title="useFilePicker and FileUploader">
        <Specimen name={`${squares} uploaded`}>
          <Button
            variant="secondary"
            onClick={() =>
              openPicker({
                accept: 'image/*',
                maxFiles: 10,
                transformations: { crop: { aspectRatio: 1 } },
                onUploadDone: ({ filesUploaded }) => setSquares(filesUploaded.length),
              })
            }
          >
            Square pictures
          </Button>
        </Specimen>
        <Specimen wide name="its look is the caller's">
          <FileUploader
            target="document"
            mimeType="*/*"
            handleUpdateState={update}
            render={({ isUploading, uploadProgress, handleFileSelect }) => (
              <Button variant="secondary" icon={<UploadIcon />} loading={isUploading} onClick={handleFileSelect}>
                {form.document ? 'Uploaded' : `Upload a file (${uploadProgress}%)`}
              </Button>
            )}
          />
        </Specimen>
      </Specimens>
    </>
  )
}

export default { title: 'Uploads', component: Uploads } satisfies DesignSection
