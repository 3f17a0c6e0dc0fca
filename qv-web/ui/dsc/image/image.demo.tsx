import { useState } from 'react'
import { Button } from '../button/Button'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { useModal } from '../overlay/useModal'
import { Avatar } from './Avatar'
import { getDefaultCoverImage } from './defaultImages'
import { ImagePicker } from './ImagePicker'
import { ImagesSelector } from './ImagesSelector'
import { Picture } from './Picture'

const FRAME = { width: 240, height: 160, borderRadius: 'var(--corner-card)', overflow: 'hidden', display: 'grid' }

function Images() {
  const { newModal } = useModal()
  const [cover, setCover] = useState(getDefaultCoverImage('Field Notes'))
  const [images, setImages] = useState<Record<string, string>>({})
  return (
    <>
      <Specimens title="Avatar">
        <Specimen name="without a picture">
          <Avatar name="Noor Bakker" />
        </Specimen>
        <Specimen name="with one">
          <Avatar name="Noor Bakker" picture={cover} />
        </Specimen>
        <Specimen name="of a group">
          <Avatar name="River Commons" isPerson={false} />
        </Specimen>
      </Specimens>
      <Specimens title="Picture">
        <Specimen name="shown">
          <div style={FRAME}>
            <Picture url={cover} />
          </div>
        </Specimen>
        <Specimen name="loading">
          <div style={FRAME}>
            <Picture url="http://10.255.255.1/never.jpg" />
          </div>
        </Specimen>
        <Specimen name="failed">
          <div style={FRAME}>
            <Picture url="data:image/png;base64,broken" />
          </div>
        </Specimen>
      </Specimens>
      <Specimens title="ImagesSelector and ImagePicker">
        <Specimen wide name="cover and thumbnail">
          <ImagesSelector
            title="River Commons"
            coverImage={images.cover}
            thumbImage={images.thumb}
            coverTarget="cover"
            thumbTarget="thumb"
            handleUpdateState={(change) => setImages({ ...images, ...change })}
          />
        </Specimen>
        <Button variant="secondary" onClick={() => newModal(<ImagePicker onImageSelect={setCover} />)}>
          Choose a picture
        </Button>
      </Specimens>
    </>
  )
}

export default { title: 'Pictures', component: Images } satisfies DesignSection
