import { type ComponentType, useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { lazyScreen } from '../../generic/lazyScreen'
import { NotBuiltYet } from '../../generic/NotBuiltYet'
import {
  CARD_BOOK,
  CARD_CHAPTER,
  CARD_COURSE,
  CARD_CREATION,
  CARD_EVENT,
  CARD_GROUP,
  CARD_LINK_TILE,
  CARD_META_CHANNEL,
  CARD_POSTBOX,
  CARD_RAINBOW_ROAD,
  CARD_SHELF,
  CARD_SURVEY,
  CARD_VOTE_GALLERY,
} from '../cardTypes'
import { BookDarkForm, ChapterDarkForm, ShelfDarkForm } from './library/LibraryCardForm'
import { MediaCardUpdateForm } from './post/MediaCardUpdateForm'
import { EditScreenHeader } from './screen/EditScreenHeader'
import { useCardEdit } from './useCardEdit'

/** These have editors of their own, which are still to come. */
const LATER: Record<string, string> = {
  [CARD_LINK_TILE]: 'Edit link tiles',
  [CARD_VOTE_GALLERY]: 'Edit vote booth',
  [CARD_POSTBOX]: 'Update Postbox',
  [CARD_COURSE]: 'Edit course',
  [CARD_CREATION]: 'Edit creation',
  [CARD_GROUP]: 'Edit event group',
  [CARD_EVENT]: 'Edit event',
  [CARD_SURVEY]: 'Edit survey',
}

function LaterForm() {
  const { card, handleClose } = useCardEdit()
  return (
    <>
      <EditScreenHeader handleClose={handleClose} />
      <NotBuiltYet title={LATER[card.type ?? '']} />
    </>
  )
}

/** A road is changed on its own page. */
function RainbowRoadForm() {
  const { card, handleClose } = useCardEdit()
  const navigate = useNavigate()
  const leave = useEffectEvent(() => {
    if (!card.url) return
    handleClose()
    navigate(`/r/${card.url}`)
  })
  useEffect(() => leave(), [])
  return card.url ? null : <MediaCardUpdateForm />
}

/** The kinds of card that have a form of their own. */
const FORMS: Record<string, ComponentType> = {
  [CARD_CHAPTER]: ChapterDarkForm,
  [CARD_BOOK]: BookDarkForm,
  [CARD_SHELF]: ShelfDarkForm,
  [CARD_RAINBOW_ROAD]: RainbowRoadForm,
  [CARD_META_CHANNEL]: lazyScreen(() => import('../../composer/UpdateMetaChannelForm')),
}

export function UpdateForm() {
  const { card } = useCardEdit()
  const type = card.type ?? ''
  const Form = FORMS[type] ?? (type in LATER ? LaterForm : MediaCardUpdateForm)
  return <Form />
}
