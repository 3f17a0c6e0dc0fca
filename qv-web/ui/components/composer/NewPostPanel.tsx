import { type ComponentType, useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { ArrowLeftIcon } from '../../dsc/icons'
import { CloseGuardContext, useCloseGuard } from '../../dsc/overlay/useCloseGuard'
import { CardTypeIcon } from '../card/CardTypeIcon'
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

/** A panel that temporarily replaces the fields of the post, which are kept. */
export function NewPostPanel({ panel }: { panel: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.newPost.newPostContainer' })
  const { change, singleType, close } = useNewPost()
  const Panel = PANELS[panel]
  const { closing, leave, fields } = useCloseGuard(singleType ? close : () => change({ panel: undefined }))
  const box = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the button that opened this panel is gone, and it had the focus
  useEffect(() => box.current?.focus({ preventScroll: true }), [panel])
  return (
    <div ref={box} tabIndex={-1} {...fields} className="new-post-panel">
      {!singleType && (
        <Button variant="quiet" size="small" icon={<ArrowLeftIcon size={16} />} onClick={leave}>
          {t('return_to_post', 'Return to post')}
        </Button>
      )}
      <CloseGuardContext value={closing}>{Panel ? <Panel /> : <FormPanel type={panel} />}</CloseGuardContext>
    </div>
  )
}

function FormPanel({ type }: { type: string }) {
  const { state, change, draftKey, chapter, submitForm, isSending, singleType, close } = useNewPost()
  return (
    <div className="new-post-form">
      {renderCreatePostForm(type, {
        draftKey,
        chapter,
        groupId: chapter?.reference?.groupSource?._id,
        title: state.title,
        body: state.body,
        submit: (card) => submitForm(type, card),
        isSending,
        close: singleType ? close : () => change({ panel: undefined }),
      })}
    </div>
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
