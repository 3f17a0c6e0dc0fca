import { useCurrentUser } from 'qv-core/client/currentUser'
import { useRSVPToEventMutation } from 'qv-core/graphql/card/generated/mutations'
import type { EventRSVP } from 'qv-core/graphql/generated/schemaTypes'
import { userSessionStorage } from 'qv-core/utilities/userSessionStorage'
import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuthLink } from '../account/useAuthLink'
import { useAction } from '../generic/useAction'

/** Sends an RSVP for a card's event. A visitor signs up or logs in first, and their answer is sent when they return. */
export function useCardRsvp(cardId: string) {
  const { currentUser } = useCurrentUser()
  const authLink = useAuthLink()
  const navigate = useNavigate()
  const [rsvpToEvent] = useRSVPToEventMutation()
  const [send, { isRunning }] = useAction((status: EventRSVP) => rsvpToEvent({ variables: { cardUrl: cardId, status } }))
  const [pendingRsvp] = useState(() => userSessionStorage('', `answer ${cardId}`))
  const sendPending = useEffectEvent(() => {
    const status = pendingRsvp.read()
    pendingRsvp.write('')
    if (status) send(status as EventRSVP)
  })
  useEffect(() => {
    if (currentUser?._id) sendPending()
  }, [currentUser?._id])

  function respond(status: EventRSVP) {
    if (currentUser) return void send(status)
    pendingRsvp.write(status)
    navigate(authLink('/signup', { mode: 'email' }))
  }
  return [respond, isRunning] as const
}
