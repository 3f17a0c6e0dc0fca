import type { ApolloClient } from '@apollo/client'
import { useEffect, useEffectEvent } from 'react'
import { type To, useNavigate } from 'react-router'
import { pushUtilities } from './pushUtilities'

/** Keeps a device in touch with whoever is logged in: mounted once, inside the router. */
export default function PushNotificationListeners({ client }: { client: ApolloClient }) {
  const navigate = useNavigate()
  const open = useEffectEvent((to: To) => void navigate(to))
  useEffect(() => {
    pushUtilities.addBackgroundPushNotificationListeners((to) => open(to), client, true)
  }, [client])
  return null
}
