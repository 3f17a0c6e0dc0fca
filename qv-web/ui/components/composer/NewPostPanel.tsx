import { type ComponentType, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { ArrowLeftIcon } from '../../dsc/icons'
import { CloseGuardContext, useCloseGuard, useConfirmBeforeClosing, useGuardedClose, useIsUploading } from '../../dsc/overlay/useCloseGuard'
import { CardTypeIcon } from '../card/CardTypeIcon'
import { NestedDraft } from '../editing/FormDraft'
import { lazyScreen } from '../generic/lazyScreen'
import { OptimizeComposerCard } from '../optimizer/screens'
import { renderCreatePostForm } from './forms/renderCreatePostForm'
import { getTypeLabel, offeredTypes } from './postTypes'
import { OPTIMIZE_PANEL, SETTINGS_PANEL, TYPES_PANEL, useNewPost } from './useNewPost'

const NewPostSettingsPanel = lazyScreen(() => import('./NewPostSettingsPanel'))

const PANELS: Record<string, ComponentType> = {
  [SETTINGS_PANEL]: NewPostSettingsPanel,
  [TYPES_PANEL]: PostTypeGrid,
  [OPTIMIZE_PANEL]: OptimizeComposerCard,
}

/** A panel that replaces the fields of the post until the user returns to them. */
export function NewPostPanel({ panel }: { panel: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.newPost.newPostContainer' })
  const { change, singleType, discard, isSending } = useNewPost()
  const closeComposer = useGuardedClose(discard)
  const Panel = PANELS[panel]
  const { guard, leave, fields } = useCloseGuard(singleType ? closeComposer : () => change({ panel: undefined }))
  const box = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus is lost with the button that opened this panel, and while the panel is inert
  useEffect(() => box.current?.focus({ preventScroll: true }), [panel, isSending])
  return (
    // Changes made while sending would be lost.
    <div ref={box} tabIndex={-1} {...fields} className="new-post-panel" inert={isSending}>
      {!singleType && (
        <Button variant="quiet" size="small" icon={<ArrowLeftIcon size={16} />} onClick={leave}>
          {t('return_to_post', 'Return to post')}
        </Button>
      )}
      <CloseGuardContext value={guard}>{Panel ? <Panel /> : <FormPanel key={panel} type={panel} close={leave} />}</CloseGuardContext>
    </div>
  )
}

function FormPanel({ type, close }: { type: string; close(): void }) {
  const { state, createFormStore, chapter, submitForm, isSending } = useNewPost()
  const [store] = useState(() => createFormStore(type))
  // Pictures that are still being uploaded aren't in the draft yet.
  useConfirmBeforeClosing(useIsUploading())
  return (
    <NestedDraft store={store} className="new-post-form">
      {renderCreatePostForm(type, {
        chapter,
        groupId: chapter?.reference?.groupSource?._id,
        title: state.title,
        submit: (card) => submitForm(type, card),
        isSending,
        close,
      })}
    </NestedDraft>
  )
}

/** All types that can be posted here. */
function PostTypeGrid() {
  const { t } = useTranslation()
  const { types, chooseType } = useNewPost()
  return (
    <div className="post-type-grid">
      {offeredTypes(types).map((type) => (
        <button key={type} type="button" onClick={() => chooseType(type)}>
          <CardTypeIcon type={type} size={22} />
          {getTypeLabel(type, t)}
        </button>
      ))}
    </div>
  )
}
