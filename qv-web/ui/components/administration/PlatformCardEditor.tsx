import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { Avatar } from '../../dsc/image/Avatar'
import { FilledTextField } from '../../dsc/input/FilledTextField'
import { useFileUpload } from '../../dsc/upload/useFileUpload'
import { useFetchCard } from '../card/useFetchCard'
import { useAction } from '../generic/useAction'

interface Edited {
  title?: string
  body?: string
  mediaThumb?: string
}

/** Edits the platform's own card: its title, text and picture. */
export default function PlatformCardEditor() {
  const { data, error, refetch } = useFetchCard('root')
  const [edited, setEdited] = useState<Edited>({})
  const [updateCard] = useUpdateCardMutation()
  const [save, { isRunning, isDone }] = useAction(() => updateCard({ variables: { cardUrl: 'root', ...edited } }))
  const change = (part: Edited) => setEdited((previous) => ({ ...previous, ...part }))
  const picture = useFileUpload({ onUpload: (mediaThumb) => change({ mediaThumb }) })

  if (!data) return error ? <LoadFailure error={error} retry={refetch} /> : <p>Loading...</p>
  const card = data.cardByUrl
  return (
    <section className="platform-tool">
      <h2>Update Platform Card Info</h2>
      <FilledTextField label="Platform Title:" value={edited.title ?? card?.title ?? ''} onChange={(title) => change({ title })} />
      <FilledTextField label="Platform description:" value={edited.body ?? card?.body ?? ''} onChange={(body) => change({ body })} />
      <p>Platform thumb image:</p>
      <Avatar name={card?.title} picture={edited.mediaThumb ?? card?.media?.thumb} size={100} isPerson={false} />
      <Button variant="secondary" loading={picture.isLoading} onClick={picture.handleFileSelect}>
        Upload Image
      </Button>
      {picture.error && <p role="alert">{picture.error.message}</p>}
      <Button loading={isRunning} disabled={picture.isLoading} onClick={save}>
        Save Changes to Platform
      </Button>
      {isDone && <p role="status">Platform successfully updated!</p>}
    </section>
  )
}
