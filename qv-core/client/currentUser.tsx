import i18next from 'i18next'
import type { CurrentUserSimpleQuery } from 'qv-core/graphql/user/generated/queries'
import { setReportedUser } from 'qv-core/services/errorReporting'
import { loadFeedbackWidget } from 'qv-core/services/feedbackWidget'
import { identifyOnboardingUser } from 'qv-core/services/onboardingTour'
import { createCtx } from 'qv-core/utilities/createCtx'
import { Fragment, type ReactNode, useCallback, useMemo, useState } from 'react'

export type CurrentUser = NonNullable<CurrentUserSimpleQuery['currentUser']>

/** Resolves to the refetched user. */
type Refetch = () => Promise<CurrentUser | null | undefined>

interface CurrentUserContext {
  /** Undefined until the user has loaded, null after a logout. */
  currentUser: CurrentUser | null | undefined
  setCurrentUser(user: CurrentUser | null): void
  refetchCurrentUser: Refetch
  /** Takes an updater, like a React state setter. */
  setRefetch(next: (current: Refetch) => Refetch): void
}

const [useCurrentUser, Provider] = createCtx<CurrentUserContext>()

export { useCurrentUser }

/** Passes the user to the translations, the feedback widget, the error reports and the onboarding tour. */
function identifyUser(user: CurrentUser) {
  const { language, email } = user.profile ?? {}
  if (language && language !== i18next.language) i18next.changeLanguage(language)
  if (email) loadFeedbackWidget(email)
  setReportedUser(user._id)
  identifyOnboardingUser(user)
}

const refetchNothing: Refetch = async () => undefined

/**
 * Provides the current user. A logout or a change of user remounts everything below, which discards drafts, searches and open dialogs. A
 * visitor who logs in keeps them.
 */
export function CurrentUserProvider({ children }: { children: ReactNode }) {
  const [currentUser, storeUser] = useState<CurrentUser | null>()
  const [refetchCurrentUser, setRefetch] = useState<Refetch>(() => refetchNothing)
  const [last, setLast] = useState<{ userId?: string; remounts: number }>({ remounts: 0 })
  const userId = currentUser?._id
  if (userId !== last.userId) {
    setLast({ userId, remounts: last.userId ? last.remounts + 1 : last.remounts })
    if (last.userId) setRefetch(() => refetchNothing)
  }

  const setCurrentUser = useCallback((user: CurrentUser | null) => {
    if (user) identifyUser(user)
    storeUser(user)
  }, [])
  const value = useMemo(
    () => ({ currentUser, setCurrentUser, refetchCurrentUser, setRefetch }),
    [currentUser, setCurrentUser, refetchCurrentUser],
  )
  return (
    <Provider value={value}>
      <Fragment key={last.remounts}>{children}</Fragment>
    </Provider>
  )
}
