import { getSessionToken } from 'qv-core/client/sessionToken'
import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { getLoginPath } from 'qv-core/config/brandedConfig'
import { safeReturnTo } from 'qv-core/config/urls'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { ButtonLink } from '../../dsc/button/Button'
import { PrivateContentWall } from '../card/PrivateContentWall'
import { NotFoundPage } from '../generic/NotFoundPage'
import { PrivateWall } from '../generic/PrivateWall'
import QuestNotFoundPage from '../questEdition/QuestNotFoundPage'
import { EditionBackground } from '../questEdition/SkyPage'
import { type CardPermissions, isInaccessible } from './road/roadNodes'
import { getSingleParam } from './useGoBack'

interface RequestedCard extends CardPermissions {
  reference?: { groupSource?: { _id: string } | null } | null
}

/** What is shown instead of a card that is missing, or that the viewer can't open. */
export function getNotice(card: RequestedCard | null | undefined) {
  if (card === null) return <MissingNotice />
  return card && isInaccessible(card) ? <PrivateNotice card={card} /> : undefined
}

/** The server doesn't tell visitors whether a card is missing or only visible after a login. */
function MissingNotice() {
  const { t } = useTranslation('common', { keyPrefix: 'quest' })
  const returnTo = safeReturnTo(getSingleParam('returnTo', useLocation().search), undefined)
  if (getSessionToken() !== null) return IS_QUEST_EDITION ? <QuestNotFoundPage returnTo={returnTo} /> : <NotFoundPage returnTo={returnTo} />
  return (
    <EditionBackground>
      <PrivateWall text={t('missing', 'There is nothing here, or only some people can see it.')}>
        <LoginButton />
      </PrivateWall>
    </EditionBackground>
  )
}

const PrivateNotice = ({ card }: { card: RequestedCard }) => (
  <EditionBackground>
    <PrivateContentWall card={card}>{getSessionToken() === null && <LoginButton />}</PrivateContentWall>
  </EditionBackground>
)

/** After the login, the user returns to this page. */
function LoginButton() {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  return <ButtonLink to={getLoginPath(pathname + search)}>{t('common:global.form.login', 'Log in')}</ButtonLink>
}
