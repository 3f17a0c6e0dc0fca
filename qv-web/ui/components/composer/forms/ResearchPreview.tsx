import ScholarCardBody from '../../card/bodies/ScholarCardBody'
import type { ContentCard } from '../../card/contentCard'
import type { FormCard } from './newPostFormProps'

/** A preview of a publication. Its links can't be clicked. */
export default function ResearchPreview({ card: { meta, mediaIcon, ...card } }: { card: FormCard }) {
  const research = Object.fromEntries((meta ?? []).map((item) => [item?.name, item?.values ?? item?.value]))
  return (
    <div inert>
      <ScholarCardBody card={{ ...card, media: { icon: mediaIcon }, meta: { research } } as ContentCard} />
    </div>
  )
}
