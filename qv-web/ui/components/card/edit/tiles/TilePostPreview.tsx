import type { FormCard } from '../../../composer/forms/newPostFormProps'
import TileItem from '../../bodies/TileItem'
import type { ContentCard } from '../../contentCard'

/** A preview of the tiles. Their links can't be clicked. */
export default function TilePostPreview({ card: { defaultViewType, ...card } }: { card: FormCard }) {
  return (
    <div inert>
      <TileItem card={{ ...card, library_settings: { defaultViewType } } as ContentCard} />
    </div>
  )
}
