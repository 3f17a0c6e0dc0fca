import { isNativePlatform } from 'qv-core/services/phoneShell'
import { type AnchorHTMLAttributes, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ListLoader } from '../feedback/ListLoader'
import { CloseIcon } from '../icons'
import { Lightbox } from '../overlay/Lightbox'
import './FrameLink.css'

// The tool can't navigate the page around it.
const SANDBOX = 'allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox allow-downloads allow-modals'

/** Opens an external tool in a frame over the page. */
export default function FrameLink({ href, children, ...props }: AnchorHTMLAttributes<HTMLAnchorElement>) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const [isLoading, setIsLoading] = useState(true)

  function toggle() {
    if (isNativePlatform()) return alert('This tool is not available on mobile. You can access using a computer.')
    if (!isOpen) setIsLoading(true)
    setIsOpen(!isOpen)
  }

  return (
    <>
      <button type="button" className={props.className} style={props.style} onClick={toggle}>
        {children}
      </button>
      <Lightbox isMounted={isOpen} delayTime={500}>
        <div className="iframe-modal">
          <div className="iframe-modal-container">
            <button type="button" className="iframe-modal-menu" onClick={toggle}>
              {t('common:close', 'Close')}
              <CloseIcon />
            </button>
            <iframe className="iframe-link" src={href} title="iframe" sandbox={SANDBOX} onLoad={() => setIsLoading(false)} />
            {isLoading && (
              <div className="iframe-loader" role="status">
                <ListLoader />
                {t('common:global.loading.loading', 'Loading')}
              </div>
            )}
          </div>
        </div>
      </Lightbox>
    </>
  )
}
