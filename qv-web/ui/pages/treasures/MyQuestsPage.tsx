import { APP_CONFIG } from 'qv-core/config/appConfig'
import { Navigate, useLocation } from 'react-router'
import { EmptyState } from '../../dsc/feedback/EmptyState'

/** Redirects to the deployment's main quest, and keeps the URL's parameters. */
export default function MyQuestsPage() {
  const { search, hash } = useLocation()
  const { main_quest_url } = APP_CONFIG.public
  if (!main_quest_url)
    return <EmptyState isPage type="error" declaration="Oops! Something is bad here!" buttonTitle="Go to the start page" buttonLink="/" />
  return <Navigate replace to={{ pathname: `/quest/${main_quest_url}`, search, hash }} />
}
