import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { PreferencesIcon } from '../../dsc/icons'
import { MentionMarkdownEditor } from '../../dsc/markdown/MentionMarkdownEditor'
import { AuthorLine } from './AuthorLine'
import { EditCardMediaItem } from './attached/EditCardMediaItem'
import { LinkError } from './attached/LinkError'
import { LinkInputForm } from './attached/LinkInputForm'
import { UploadPreview } from './attached/UploadPreview'
import { CharacterCount } from './CharacterCount'
import { buildCardInput, showsText } from './cardInput'
import { PostButton } from './PostButton'
import { PostTypeIconRow } from './PostTypeIconRow'
import { MAX_POST_LENGTH, SETTINGS_PANEL, useNewPost } from './useNewPost'

/** The text and attachment of a post. */
export function NewPostFields({ prompt }: { prompt: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.newPost.newPostContainer' })
  const { state, change, chapter, hasLinkFailed, uploading, lacksAttachment, isInOwnFeed, isSending } = useNewPost()
  const { title = '', body, settings, attachedContent, linkField } = state
  const hasText = showsText(buildCardInput(state).type)
  const isTitled = settings.showTitle ?? (!isInOwnFeed && chapter?.showTitle !== undefined && chapter.showTitle !== false)
  // A form, such as the one for articles, can set a title even where posts usually have none. The title field then stays visible.
  const [hadTitle, setHadTitle] = useState(false)
  if (title && !hadTitle) setHadTitle(true)
  return (
    <>
      {/* Changes made while sending would be lost. */}
      <div className="new-post-text" inert={isSending}>
        <AuthorLine />
        {hasText && (
          <>
            {(isTitled || hadTitle) && (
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
            <PostText prompt={prompt} />
          </>
        )}
      </div>
      {linkField ? (
        <LinkInputForm key={linkField.type} {...linkField} />
      ) : (
        attachedContent && <EditCardMediaItem content={attachedContent} />
      )}
      {!hasText && body.trim() && (
        <p className="new-post-hint">
          {t('words_stay', "Your text won't be part of this post. It stays here, so that you can post it afterwards.")}
        </p>
      )}
      {uploading && <UploadPreview files={uploading} />}
      {hasLinkFailed && <LinkError />}
      {lacksAttachment && !uploading && !linkField && (
        <p className="new-post-hint">{t('needs_attachment', "You can't post text on its own here. Please choose a type of post below.")}</p>
      )}
      <footer className="new-post-footer">
        <PostTypeIconRow />
        {chapter?.reference?.groupSource && chapter.loggedInUserCanEdit && (
          <IconButton label={t('settings', 'Post settings')} onClick={() => change({ panel: SETTINGS_PANEL })}>
            <PreferencesIcon />
          </IconButton>
        )}
        {hasText && <CharacterCount count={MAX_POST_LENGTH - body.length} />}
        <PostButton className="desktop-only" />
      </footer>
    </>
  )
}

/** The editor reads its default value only on mount, so it gets the text as it was then. */
function PostText({ prompt }: { prompt: string }) {
  const { state, change, addPictures } = useNewPost()
  const [defaultValue] = useState(state.body)
  return (
    <MentionMarkdownEditor
      className="new-post-editor"
      placeholder={prompt}
      defaultValue={defaultValue}
      onChange={(getMarkdown) => change({ body: getMarkdown() })}
      onPictures={addPictures}
    />
  )
}
