import i18next from 'i18next'
import type { CurrentUserSimpleQuery } from 'qv-core/graphql/user/generated/queries'
import { setReportedUser } from 'qv-core/services/errorReporting'
import { loadFeedbackWidget } from 'qv-core/services/feedbackWidget'
import { identifyOnboardingUser } from 'qv-core/services/onboardingTour'
import { createCtx } from 'qv-core/utilities/createCtx'
import { type ReactNode, useCallback, useMemo, useState } from 'react'

export type CurrentUser = NonNullable<CurrentUserSimpleQuery['currentUser']>

type Refetch = () => unknown

interface CurrentUserContext {
  /** Absent until somebody is known, null after a logout. */
  currentUser: CurrentUser | null | undefined
  setCurrentUser(user: CurrentUser | null): void
  refetchCurrentUser: Refetch
  /** Takes a function that gives the new refetch function. */
  setRefetch(next: (present: Refetch) => Refetch): void
}

const [useCurrentUser, Provider] = createCtx<CurrentUserContext>()

export { useCurrentUser }

/** Lets the services that follow a person know who is here. */
function introduce(user: CurrentUser) {
  const { language, email } = user.profile ?? {}
  if (language && language !== i18next.language) i18next.changeLanguage(language)
  if (email) loadFeedbackWidget(email)
  setReportedUser(user._id)
  identifyOnboardingUser(user)
}

export function CurrentUserProvider({ children }: { children: ReactNode }) {
  const [currentUser, store] = useState<CurrentUser | null>()
  const [refetchCurrentUser, setRefetch] = useState<Refetch>(() => () => undefined)
  const setCurrentUser = useCallback((user: CurrentUser | null) => {
    if (user) introduce(user)
    store(user)
  }, [])
  const value = useMemo(
    () => ({ currentUser, setCurrentUser, refetchCurrentUser, setRefetch }),
    [currentUser, setCurrentUser, refetchCurrentUser],
  )
  return <Provider value={value}>{children}</Provider>
}
