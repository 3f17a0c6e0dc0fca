import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { PreferencesIcon } from '../../dsc/icons'
import { MentionMarkdownEditor } from '../../dsc/markdown/MentionMarkdownEditor'
import { CARD_CUSTOM_FIELDS_SUMMARY, CARD_HEADER, CARD_LINK_TILE, CARD_MAP } from '../card/cardTypes'
import { AuthorLine } from './AuthorLine'
import { EditCardMediaItem } from './attached/EditCardMediaItem'
import { LinkError } from './attached/LinkError'
import { LinkInputForm } from './attached/LinkInputForm'
import { UploadPreview } from './attached/UploadPreview'
import { CharacterCount } from './CharacterCount'
import { buildCardInput } from './cardInput'
import { PostButton } from './PostButton'
import { PostTypeIconRow } from './PostTypeIconRow'
import { LONGEST_POST, SETTINGS_PANEL, useNewPost } from './useNewPost'

/** Nobody would read what stands beside one of these. */
const WORDLESS: readonly string[] = [CARD_LINK_TILE, CARD_HEADER, CARD_MAP, CARD_CUSTOM_FIELDS_SUMMARY]

/** What somebody writes and attaches. */
export function NewPostFields({ prompt }: { prompt: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.newPost.newPostContainer' })
  const { state, change, chapter, addPictures, hasLinkFailed, coming, lacksAttachment, isInOwnFeed, isSending } = useNewPost()
  const { title = '', body, settings, attachedContent, linkField } = state
  const [defaultValue] = useState(body)
  const hasWords = !WORDLESS.includes(buildCardInput(state).type ?? '')
  const isTitled = settings.showTitle ?? (!isInOwnFeed && chapter?.showTitle !== undefined && chapter.showTitle !== false)
  return (
    <>
      {/* What is written now would be gone with the sheet. */}
      <div className="new-post-text" inert={isSending}>
        <AuthorLine />
        {hasWords && (
          <>
            {isTitled && (
              <input
                className="new-post-title"
                dir="auto"
                name="title"
                maxLength={200}
                autoComplete="off"
                placeholder={t('title', 'Title...')}
                aria-label={t('title', 'Title...')}
                value={title}
                onChange={({ target }) => change({ title: target.value })}
              />
            )}
            <MentionMarkdownEditor
              className="new-post-editor"
              placeholder={prompt}
              defaultValue={defaultValue}
              onChange={(getMarkdown) => change({ body: getMarkdown() })}
              onPictures={addPictures}
            />
          </>
        )}
      </div>
      {linkField ? (
        <LinkInputForm key={linkField.type} {...linkField} />
      ) : (
        attachedContent && <EditCardMediaItem content={attachedContent} />
      )}
      {coming && <UploadPreview files={coming} />}
      {hasLinkFailed && <LinkError />}
      {lacksAttachment && !coming && !linkField && (
        <p className="new-post-hint">{t('needs_attachment', "Words alone can't be posted here. Please choose a kind of post below.")}</p>
      )}
      <footer className="new-post-footer">
        <PostTypeIconRow />
        {chapter?.reference?.groupSource && chapter.loggedInUserCanEdit && (
          <IconButton label={t('settings', 'Post settings')} onClick={() => change({ panel: SETTINGS_PANEL })}>
            <PreferencesIcon />
          </IconButton>
        )}
        {hasWords && <CharacterCount count={LONGEST_POST - body.length} />}
        <PostButton className="desktop-only" />
      </footer>
    </>
  )
}
