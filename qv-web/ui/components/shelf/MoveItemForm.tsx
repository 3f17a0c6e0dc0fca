import { useMoveCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useGetReadersOfCardQuery } from 'qv-core/graphql/card/generated/queries'
import { use, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { Checkbox } from '../../dsc/input/Checkbox'
import { describeSearchSource, type SearchSource } from '../../dsc/select/describeSearchSource'
import { SearchBoxCards } from '../../dsc/select/SearchBoxCards'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { CARD_SHELF } from '../card/cardTypes'
import type { CardScreenProps } from '../card/screens'
import { getVisibilityRefSetting } from '../card/visibilityRefSetting'
import { useAction } from '../generic/useAction'
import { isPublicGroup } from '../group/group'
import './MoveItemForm.css'
import { addToCachedParent, removeFromCachedParent } from './cachedChildren'
import { getMoveDestination } from './moveDestination'

/** The maximum number of chapters that the search lists for a book. */
const MAX_CHILDREN = 30

/** Moves or copies a card to another container. */
export default function MoveItemForm({ card, close }: Pick<CardScreenProps, 'card' | 'close'>) {
  const { t } = useTranslation()
  const text = (key: string, english: string, values?: object) =>
    t(`common:imports.qvWeb.ui.components.shelf.MoveItemForm.${key}`, { defaultValue: english, ...values })
  const [destination, setDestination] = useState<SearchSource>()
  const [duplicate, setDuplicate] = useState(false)
  const [moveCard] = useMoveCardMutation()
  const { showToast } = use(ToastContext)
  const before = useGetReadersOfCardQuery({ variables: { url: card.url ?? '' }, skip: card.type !== CARD_SHELF }).data?.cardByUrl
  const there = useGetReadersOfCardQuery({ variables: { url: destination?.url ?? '' }, skip: !destination }).data?.cardByUrl
  const group = before?.reference?.groupSource
  // The library of a closed group keeps its readers wherever it is.
  const readersSource = group && !isPublicGroup(group) ? before : there
  const readers = readersSource && getVisibilityRefSetting(readersSource, t)
  const { name, type, types, childrenTypes } = getMoveDestination(card.type)

  function choose(result: SearchSource) {
    setDestination(result._id === destination?._id ? undefined : result)
  }

  const [move, { isRunning }] = useAction(async () => {
    await moveCard({
      variables: { cardUrl: card.url ?? '', newParentUrl: destination?.url ?? '', duplicate },
      update(cache, { data }) {
        if (!duplicate) removeFromCachedParent(cache, card)
        if (data?.moveCard) addToCachedParent(cache, destination!._id, data.moveCard._id)
      },
    })
    close()
    const { title, group } = describeSearchSource(destination!)
    const names = { destination: group ? `${title} (${group})` : title }
    showToast(
      duplicate ? text('copied', 'Copied to {{destination}}.', names) : text('moved', 'Moved to {{destination}}.', names),
      null,
      6000,
    )
  })

  return (
    <section className="move-item-form">
      <h3>Move {name(t)}</h3>
      <SearchBoxCards
        type="cards"
        fullWidth
        showEmpty
        checkbox
        renderNoResults
        placeholderText={t('common:search', 'Search')}
        types={types}
        childrenTypes={childrenTypes}
        getChildren={MAX_CHILDREN}
        disableRenderChildren={!childrenTypes}
        moveItem={destination}
        onSelect={choose}
      />
      <footer>
        {destination && destination.type !== type && <p>{text('too_high', 'Choose one of its channels.')}</p>}
        {destination && readers && <p>{text('readers', 'Visible there to: {{readers}}', { readers })}</p>}
        <label htmlFor="move-duplicate">
          <Checkbox id="move-duplicate" value={duplicate} onChange={setDuplicate} />
          Duplicate
        </label>
        <Button disabled={destination?.type !== type} loading={isRunning} onClick={move}>
          {isRunning ? 'Moving..' : 'Move Here'}
        </Button>
      </footer>
    </section>
  )
}
