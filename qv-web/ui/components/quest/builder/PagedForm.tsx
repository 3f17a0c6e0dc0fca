import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon } from '../../../dsc/icons'
import { useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { HorizontalNavFooter } from '../../../dsc/pager/HorizontalNavFooter'
import { HorizontalNavHeader } from '../../../dsc/pager/HorizontalNavHeader'
import { useCarousel } from '../useCarousel'
import './formPages.css'
import './PagedForm.css'

export interface FormPage {
  name: string
  content: ReactNode
  canSkip?: boolean
  hasMainButton?: boolean
}

interface PagedFormProps {
  pages: FormPage[]
  buttonText: string
  /** Whether the required fields, all on the first page, are filled in. Until then, the user can't go to the next page. */
  isReady: boolean
  isSending?: boolean
  submit(): void
  close?(): void
  /** Shown above the buttons. */
  note?: ReactNode
}

/** A form with its pages side by side. It can't be submitted while pictures are being uploaded. */
export function PagedForm({ pages, buttonText, isReady, isSending = false, submit, close, note }: PagedFormProps) {
  const { t } = useTranslation()
  const { strip, shown, scrollTo } = useCarousel<HTMLDivElement>()
  const isUploading = useIsUploading()
  const goForward = () => isReady && shown < pages.length - 1 && scrollTo(shown + 1)
  return (
    <article className="form-of-pages paged-form">
      <header>
        <HorizontalNavHeader tag="div" currentPage={shown} pages={pages.map(({ canSkip }) => canSkip)} skipPage={goForward} />
        {close && (
          <IconButton label={t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.cancel', 'Cancel')} onClick={close}>
            <CloseIcon />
          </IconButton>
        )}
      </header>
      <div ref={strip} className={`carousel form-pages paged-form-pages ${isReady ? '' : 'no-scroll'}`}>
        {pages.map(({ name, content }, index) => (
          <form
            key={name}
            inert={index !== shown}
            onSubmit={(event) => {
              event.preventDefault()
              goForward()
            }}
          >
            {content}
          </form>
        ))}
      </div>
      <footer>
        {isUploading ? (
          <p role="status">{t('common:picture_coming', 'Your picture is still uploading …')}</p>
        ) : (
          note && <p role={isSending ? 'status' : undefined}>{note}</p>
        )}
        <HorizontalNavFooter
          tag="div"
          currentPage={shown}
          pages={pages.map(({ hasMainButton }) => hasMainButton)}
          buttonText={buttonText}
          mainAction={submit}
          canDoMainAction={isReady && !isSending && !isUploading}
          canGoForward={isReady}
          goForward={goForward}
          goBack={() => scrollTo(shown - 1)}
        />
      </footer>
    </article>
  )
}
