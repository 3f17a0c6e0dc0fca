import { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import { Row } from '../../../dsc/list/Row'
import { describeSearchSource, type SearchSource } from '../../../dsc/select/describeSearchSource'
import { SearchBoxCards } from '../../../dsc/select/SearchBoxCards'
import { CARD_BOOK, CARD_CHAPTER, CARD_LIBRARY, CARD_SHELF } from '../../card/cardTypes'
import { useGroupForm } from './useGroupForm'

/** Finds selected cards by URL, among the saved cards and the cards that the user has just found in the search. */
function useSelectedCards(saved: readonly (SearchSource | null | undefined)[]) {
  const [found, setFound] = useState<SearchSource[]>([])
  return {
    find: (url: string | null | undefined) => [...found, ...saved].find((card) => card?.url === url),
    remember: (card: SearchSource) => setFound((others) => [...others, card]),
  }
}

/** The source of the posts on the group's page. */
export function DashboardSetting() {
  const { t } = useTranslation()
  const { group, getCurrentFieldValue, updateFieldValue } = useGroupForm()
  const cards = useSelectedCards([group.dashboardSource])
  const [chosen] = getCurrentFieldValue('settings.dashboards') ?? []
  return (
    <>
      {chosen && (
        <ChosenCard
          card={cards.find(chosen.url) ?? { _id: chosen.url ?? '', title: chosen.name }}
          remove={() => updateFieldValue('settings.dashboards', [])}
        />
      )}
      <SearchBoxCards
        type="cards"
        fullWidth
        types={[CARD_CHAPTER, CARD_BOOK]}
        getChildren={10}
        childrenTypes={[CardPostType.Chapter]}
        showEmpty
        placeholderText={t('common:search_places', 'Search places...')}
        onSelect={(card) => {
          cards.remember(card)
          updateFieldValue('settings.dashboards', [{ url: card.url, type: card.type, filter: null, name: card.title }])
        }}
      />
    </>
  )
}

/** The cards in the group's library, each with its position. */
export function SubscriptionsSetting() {
  const { t } = useTranslation()
  const { group, getCurrentFieldValue, updateFieldValue } = useGroupForm()
  const cards = useSelectedCards(group.tableOfContents?.results ?? [])
  const urls = getCurrentFieldValue('settings.subscriptions') ?? []
  const ranks = getCurrentFieldValue('settings.tocSettings')?.rankOrder ?? []
  const setRanks = (rankOrder: typeof ranks) => updateFieldValue('settings.tocSettings', { rankOrder })
  const ranksWithout = (url: string) => ranks.filter(({ key }) => key !== url)

  return (
    <>
      {urls.map((url) => {
        const card = cards.find(url)
        if (!card) return null
        return (
          <ChosenCard
            key={url}
            card={card}
            remove={() => {
              updateFieldValue(
                'settings.subscriptions',
                urls.filter((each) => each !== url),
              )
              setRanks(ranksWithout(url))
            }}
          >
            <TextField
              type="number"
              placeholder="--"
              aria-label={t('common:imports.qvWeb.ui.components.group.updateGroupForm.place', {
                defaultValue: 'Position of {{title}}',
                title: card.title,
              })}
              value={ranks.find(({ key }) => key === url)?.value ?? 0}
              onChange={(position) => setRanks([...ranksWithout(url), { key: url, value: Number.parseInt(position, 10) || 0 }])}
            />
          </ChosenCard>
        )
      })}
      <SearchBoxCards
        type="cards"
        fullWidth
        types={[CARD_LIBRARY, CARD_SHELF, CARD_BOOK, CARD_CHAPTER]}
        disableRenderChildren
        placeholderText={t('common:search_places', 'Search places...')}
        onSelect={(card) => {
          if (!card.url || urls.includes(card.url)) return
          cards.remember(card)
          updateFieldValue('settings.subscriptions', [...urls, card.url])
        }}
      />
    </>
  )
}

interface ChosenCardProps {
  card: SearchSource
  remove(): void
  children?: React.ReactNode
}

function ChosenCard({ card, remove, children }: ChosenCardProps) {
  const { t } = useTranslation()
  const { title, subLine, picture, group } = describeSearchSource({ __typename: 'ContentCard', ...card })
  return (
    <Row
      avatar={{ name: title, picture, isPerson: false }}
      end={
        <>
          {children}
          <IconButton
            label={t('common:imports.qvWeb.ui.dsc.select.EditScreenTagSelect.remove', { defaultValue: 'Remove {{text}}', text: title })}
            onClick={remove}
          >
            <CloseIcon />
          </IconButton>
        </>
      }
    >
      <strong dir="auto">{title}</strong>
      {group && <p>from {group}</p>}
      {subLine && <p dir="auto">{subLine}</p>}
    </Row>
  )
}
