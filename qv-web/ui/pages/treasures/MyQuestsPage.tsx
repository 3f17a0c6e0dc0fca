import { APP_CONFIG } from 'qv-core/config/appConfig'
import { Navigate, useLocation } from 'react-router'

/** Leads to the deployment's main quest; what the address asks for goes along. */
export default function MyQuestsPage() {
  const { search, hash } = useLocation()
  const { main_quest_url } = APP_CONFIG.public
  if (!main_quest_url) return <h1>Oops! Something is bad here!</h1>
  return <Navigate replace to={{ pathname: `/quest/${main_quest_url}`, search, hash }} />
}
