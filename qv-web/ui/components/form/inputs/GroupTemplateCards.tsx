import type { ContentCardFragment } from 'qv-core/graphql/card/generated/fragments'
import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { useGetChildrenCardsQuery } from 'qv-core/graphql/card/generated/queries'
import { useTranslation } from 'react-i18next'
import { SPINNER_ANIMATION } from '../../../dsc/animation/drawings'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { TextField } from '../../../dsc/input/TextField'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useErrorToast } from '../../generic/useErrorToast'
import { findValue } from '../findValue'
import type { FormInputProps } from '../formSchema'
import { isTextUnsaved, savedTexts } from './savedTexts'

/** The typed text of each card, by id, so that it is still there when the user goes back. */
type Texts = Record<string, string>

/** Texts that a new group copies from its template, for the admin to rewrite. Each is saved when its field loses focus. */
export default function GroupTemplateCards({ responseStore, value = {}, onPrefill }: FormInputProps<Texts>) {
  const shelf = findValue(responseStore, 'shelf') as { url?: string | null } | undefined
  const { data, loading } = useGetChildrenCardsQuery({
    skip: !shelf,
    variables: { input: { parentUrl: shelf?.url, limit: 30, types: ['text'], templatesOnly: true } },
  })
  if (loading && !data) return <LoadingIndicator shape="rows" />
  const cards = (data?.getChildrenCards?.results ?? []).toSorted((one, other) => (one.rankOrder ?? 0) - (other.rankOrder ?? 0))
  if (!cards.length) return <b>No group info to fill out at this time.</b>
  return cards.map((card) => (
    <TemplateCard key={card._id} card={card} text={value[card._id] ?? ''} onChange={(text) => onPrefill({ ...value, [card._id]: text })} />
  ))
}

interface TemplateCardProps {
  card: ContentCardFragment
  text: string
  onChange(text: string): void
}

function TemplateCard({ card: { _id, title, body }, text, onChange }: TemplateCardProps) {
  const { t } = useTranslation()
  const showError = useErrorToast()
  const [updateCard, { loading, error }] = useUpdateCardMutation()

  const isChanged = text !== body && isTextUnsaved(_id, text)

  function save() {
    if (!isChanged) return
    updateCard({ variables: { cardID: _id, body: text } })
      .then(() => savedTexts.set(_id, text))
      .catch(showError)
  }

  // Text that is being saved isn't unsaved. Otherwise a close button would ask for confirmation, although the click on it saves the text.
  useConfirmBeforeClosing(isChanged && !loading)

  const saySomething = t('common:imports.qvWeb.ui.components.card.updateCard.mediaCardUpdateForm.say_something', 'Say something')
  return (
    <TextField
      id={_id}
      name="body"
      label={
        <span className="form-template-card">
          {title}
          <LottieAnimation lottieData={SPINNER_ANIMATION} width={15} height={15} customStyle={{ opacity: loading ? 1 : 0 }} />
        </span>
      }
      rows={3}
      autoComplete="off"
      maxLength={2000}
      placeholder={`${body || saySomething}...`}
      error={Boolean(error)}
      value={text}
      onChange={onChange}
      onBlur={save}
    />
  )
}
