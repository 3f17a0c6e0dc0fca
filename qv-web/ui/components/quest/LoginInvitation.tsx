import { getLoginPath } from 'qv-core/config/brandedConfig'
import { useSingleCardByURLQuery } from 'qv-core/graphql/card/generated/queries'
import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { ButtonLink } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { Picture } from '../../dsc/image/Picture'
import { EditionBackground } from '../questEdition/SkyPage'
import { getNotice } from './getNotice'
import './LoginInvitation.css'

/** Asks visitors to log in, because the page behind it stores each user's progress. */
export function LoginInvitation({ url }: { url: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'quest' })
  const { pathname, search } = useLocation()
  const { data, error, refetch } = useSingleCardByURLQuery({ variables: { url }, skip: !url })
  const card = data?.cardByUrl
  const notice = getNotice(card)
  if (notice) return notice
  if (!card) return error && <LoadFailure error={error} retry={refetch} />
  return (
    <EditionBackground>
      <article className="login-invitation">
        <Picture url={card.media?.thumb || card.media?.icon || getDefaultCoverImage(card.title)} disableLink />
        <h1>{card.title}</h1>
        {card.description && <p>{card.description}</p>}
        <ButtonLink to={getLoginPath(pathname + search)}>{t('login', 'Log in to begin')}</ButtonLink>
      </article>
    </EditionBackground>
  )
}
