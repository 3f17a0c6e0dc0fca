import { useGetTemplateChaptersQuery } from 'qv-core/graphql/card/generated/queries'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { findValue } from '../../form/findValue'
import type { FormInputProps } from '../../form/formSchema'
import type { Group } from '../group'
import './GroupTemplateSectionsInput.css'
import { getSections } from './sections'
import { TemplateSection } from './TemplateSection'

/** Lets the founder choose which chapters of the template the new group keeps, and edit them. */
export default function GroupTemplateSectionsInput({ responseStore }: FormInputProps) {
  const group = findValue(responseStore, 'group') as Group | undefined
  const url = group?.shelf?.url
  const { data, loading, error, refetch } = useGetTemplateChaptersQuery({
    variables: { url: url ?? '', includeArchived: true },
    skip: !url,
  })
  if (loading && !data) return <LoadingIndicator shape="rows" />
  if (error) return <LoadFailure error={error} retry={refetch} />
  const sections = getSections(data?.booksFromShelf)
  if (!sections.length) return <b>No template sections exist.</b>
  return sections.map((section) => <TemplateSection key={section._id} section={section} groupId={group!._id} />)
}
