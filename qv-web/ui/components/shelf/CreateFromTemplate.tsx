import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useAttachedBookMutation } from 'qv-core/graphql/card/generated/mutations'
import { BooksFromShelf } from 'qv-core/graphql/card/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { FilledTextField } from '../../dsc/input/FilledTextField'
import { useGuardedClose } from '../../dsc/overlay/useCloseGuard'
import { useAction } from '../generic/useAction'
import './CreateFromTemplate.css'
import { ShelfBrowse } from './ShelfBrowse'
import { useTemplates } from './useTemplates'

interface CreateFromTemplateProps {
  shelfUrl: string
  title?: string
  close(): void
}

/** Creates a book on a shelf, blank or from a template. */
export default function CreateFromTemplate({ shelfUrl, title: initialTitle = '', close }: CreateFromTemplateProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.lightBox.prompts.createFromTemplate' })
  const [title, setTitle] = useState(initialTitle)
  const leave = useGuardedClose(close)
  const templates = useTemplates()
  const [attachBook] = useAttachedBookMutation({ refetchQueries: [BooksFromShelf], awaitRefetchQueries: true })

  const [create, { isRunning }] = useAction(async (templateUrl?: string | null) => {
    await attachBook({ variables: { parentUrl: shelfUrl, title: title.trim(), firstChapter: 'Default', templateUrl } })
    close()
  })

  return (
    <section data-form className="create-from-template">
      <h3>{t('new_book', 'New collection')}</h3>
      <FilledTextField label={t('title', 'Title')} value={title} onChange={setTitle} />
      <TemplateChoice {...templates} choose={create} />
      <footer>
        <Button variant="secondary" onClick={leave}>
          {t('cancel', 'Cancel')}
        </Button>
        {APP_CONFIG.public.allowBlankBookCreation !== false && (
          <Button disabled={!title.trim()} loading={isRunning} onClick={() => create()}>
            {templates.templates?.length ? t('create_empty', 'Create empty') : t('create', 'Create')}
          </Button>
        )}
      </footer>
    </section>
  )
}

interface TemplateChoiceProps extends ReturnType<typeof useTemplates> {
  choose(url: string | null | undefined): void
}

function TemplateChoice({ templates, error, refetch, choose }: TemplateChoiceProps) {
  const { t } = useTranslation()
  if (error) return <LoadFailure error={error} retry={refetch} />
  if (!templates) return <LoadingIndicator shape="rows" count={1} />
  if (templates.length === 0) return null
  return (
    <>
      <h4>
        {t(
          'common:imports.qvWeb.ui.components.generic.lightBox.prompts.createFromTemplate.create_from_template',
          'Or begin with a template',
        )}
      </h4>
      <ShelfBrowse
        items={templates.map(({ _id, title, media, url }) => ({ key: _id, title, picture: media?.thumb, onClick: () => choose(url) }))}
      />
    </>
  )
}
