import { CurrentUserProvider } from 'qv-core/client/currentUser'
import { createRoot } from 'react-dom/client'
import { BrowserRouter } from 'react-router'
import { GoogleMapsProvider } from '../location/GoogleMapsProvider'
import { ModalRenderer } from '../overlay/ModalRenderer'
import { ModalStackProvider } from '../overlay/ModalStackProvider'
import { OverlayRoots } from '../overlay/OverlayRoots'
import '../style/base.css'
import { NewToastProvider } from '../toast/NewToastProvider'
import { NewToastRenderer } from '../toast/NewToastRenderer'
import { ToastProvider } from '../toast/ToastProvider'
import { ToastRenderer } from '../toast/ToastRenderer'
import { DesignPage } from './DesignPage'

createRoot(document.getElementById('root')!).render(
  <BrowserRouter>
    <CurrentUserProvider>
      <ModalStackProvider>
        <ToastProvider>
          <NewToastProvider>
            <GoogleMapsProvider>
              <DesignPage />
              <OverlayRoots />
              <ModalRenderer />
              <ToastRenderer />
              <NewToastRenderer />
            </GoogleMapsProvider>
          </NewToastProvider>
        </ToastProvider>
      </ModalStackProvider>
    </CurrentUserProvider>
  </BrowserRouter>,
)
