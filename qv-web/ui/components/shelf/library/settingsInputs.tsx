import { useChildrenFromCardQuery } from 'qv-core/graphql/card/generated/queries'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { PlusIcon } from '../../../dsc/icons'
import { RadioTags } from '../../../dsc/input/RadioTags'
import type { SearchSource } from '../../../dsc/select/describeSearchSource'
import { EditScreenTagSelect } from '../../../dsc/select/EditScreenTagSelect'
import { getAllowedChoices } from '../../card/cardPermissions'
import { CARD_BOOK, CARD_CHAPTER, CARD_SHELF } from '../../card/cardTypes'
import { useCardEdit } from '../../card/edit/useCardEdit'
import { SearchSelectCardList } from '../../editing/SearchSelectCardList'
import { useCardValues } from '../../editing/useCardValues'
import { addDashboardChapter, deleteDashboardChapter, externalLink, pinsFor } from './libraryLinks'

// Each input changes one setting of the library in the form.

const LEVELS = [
  { value: ViewPermission.Public, text: 'Public' },
  { value: ViewPermission.Private, text: 'Private' },
  { value: ViewPermission.Secret, text: 'Secret' },
]

export function LibraryVisibilityInput() {
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  return (
    <div className="chosen-records">
      <RadioTags
        target="protectionLevel"
        options={getAllowedChoices(LEVELS, getFeatureConstraintsForField('protectionLevel'))}
        selected={state.protectionLevel}
        handleRadio={(_target, protectionLevel) => handleUpdateState({ protectionLevel })}
      />
    </div>
  )
}

/** Converts a stored link to a record, which the pickers expect for a selection. */
const asRecord = ({ name, url }: { name?: string | null; url?: string | null }) => ({ _id: url ?? '', name })

interface HomeFeedInputProps {
  /** The role that sees the feed; by default everybody does. */
  roleUrl?: string
  color?: string
}

/** The channel pinned to the members' home page. */
export function HomeFeedInput({ roleUrl, color }: HomeFeedInputProps) {
  const { card } = useCardEdit()
  const { state, handleUpdateState } = useCardValues()
  const pins = state.dashboardContentItems ?? []
  return (
    <SearchSelectCardList
      selected={pinsFor(pins, roleUrl).map(asRecord)}
      color={color}
      types={[CARD_CHAPTER]}
      libraryUrl={card.url ?? undefined}
      disableRenderChildren
      onSelect={(chapter) => handleUpdateState({ dashboardContentItems: addDashboardChapter(pins, chapter, roleUrl) })}
      removeItem={({ _id }) => handleUpdateState({ dashboardContentItems: deleteDashboardChapter(pins, _id, roleUrl) })}
    />
  )
}

/** Links in the menu of the library's members. */
export function SidebarLinksInput() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.library' })
  const { card } = useCardEdit()
  const { state, handleUpdateState } = useCardValues()
  const links = state.sidebarMenu ?? []
  const add = (link: (typeof links)[number]) => handleUpdateState({ sidebarMenu: [...links, link] })
  const askName = () => prompt(t('link_label', 'What is the label for this link?'))

  function addCard({ _id, reference }: SearchSource) {
    const name = askName()
    if (name) add({ name, url: reference?.href, id: _id })
  }
  function addExternal() {
    const url = prompt(t('enter_link', 'Enter your link:'))
    const name = url && askName()
    if (name) add(externalLink(url, name))
  }
  return (
    <>
      <div>
        <Button variant="secondary" size="small" icon={<PlusIcon size={18} />} onClick={addExternal}>
          {t('external', 'External')}
        </Button>
      </div>
      <SearchSelectCardList
        selected={links.map(asRecord)}
        types={[CARD_SHELF, CARD_BOOK, CARD_CHAPTER]}
        libraryUrl={card.url ?? undefined}
        placeholderText={t('search_links', 'Search shelves, collections and channels...')}
        disableRenderChildren
        onSelect={addCard}
        removeItem={({ _id }) => handleUpdateState({ sidebarMenu: links.filter(({ url }) => url !== _id) })}
      />
    </>
  )
}

const MAX_SHELVES = 50

/** Shelves that new members follow automatically. */
export function AutoSubscriptionsInput() {
  const { card } = useCardEdit()
  const { state, handleAddToList, handleRemoveFromList } = useCardValues()
  const { data } = useChildrenFromCardQuery({ variables: { url: card.url ?? '', limit: MAX_SHELVES } })
  const shelves = (data?.childrenFromCard ?? []).filter(({ type }) => type === CARD_SHELF)
  return (
    <EditScreenTagSelect
      target="initialSubscriptions"
      options={shelves.map(({ title, url }) => ({ text: title ?? '', value: url ?? '' }))}
      selected={state.initialSubscriptions as string[] | null | undefined}
      handleAddToList={handleAddToList}
      handleRemoveFromList={handleRemoveFromList}
    />
  )
}
