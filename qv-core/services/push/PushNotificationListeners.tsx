import type { ApolloClient } from '@apollo/client'
import { useEffect, useEffectEvent } from 'react'
import { type To, useNavigate } from 'react-router'
import { pushUtilities } from './pushUtilities'

/** Registers the device for push notifications and handles them. Mounted once, inside the router. */
export default function PushNotificationListeners({ client }: { client: ApolloClient }) {
  const navigate = useNavigate()
  const open = useEffectEvent((to: To) => void navigate(to))
  useEffect(() => {
    pushUtilities.addBackgroundPushNotificationListeners((to) => open(to), client, true)
  }, [client])
  return null
}
