import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import type { GetChildrenAccountsQuery } from 'qv-core/graphql/user/generated/queries'
import { use, useState } from 'react'
import { TOAST_POSITION_RESPONSIVE, ToastContext } from '../../../dsc/toast/ToastProvider'
import { isEphemeralUser } from '../../account/userKinds'
import { useAction } from '../../generic/useAction'
import { TAMBERLY_SFL_ICON, TamberlyToastFooter } from '../TamberlyToastFooter'
import { HeroCreatorForm, type HeroRecord } from './HeroCreatorForm'
import { heroName, parseAvatar } from './heroes'

export type ChildAccount = NonNullable<NonNullable<NonNullable<GetChildrenAccountsQuery['getChildrenAccounts']>['results']>[number]>

export interface HeroEditProps {
  onSubmit(): void
  onCancel(): void
  /** One of the guardian's heroes, instead of the user's own. */
  childAccount?: ChildAccount
  /** Gives a player without a hero a random one. */
  randomize?: boolean
  notLoggedInUser?: boolean
}

function storedHero(user: CurrentUser | null | undefined, child: ChildAccount | undefined, randomize: boolean): HeroRecord {
  const age = child?.profile?.simple?.age || user?.profile?.simple?.age
  return {
    avatar: parseAvatar(child?.profile?.avatar ?? user?.profile?.avatar, randomize),
    name: heroName(child) || heroName(user),
    age: age ? String(age) : '',
  }
}

/** What the server has stored. It uses this to keep changes that were made on another device meanwhile. */
function valuesBefore(player: CurrentUser | ChildAccount | null | undefined) {
  const { simple, avatar } = player?.profile ?? {}
  return {
    simple: { name: heroName(player), age: simple?.age },
    avatar: avatar && { avatar: avatar.avatar, skinTone: avatar.skinTone },
  }
}

export default function HeroEdit({ onSubmit, onCancel, childAccount, randomize = false, notLoggedInUser }: HeroEditProps) {
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const { showCustomToast } = use(ToastContext)
  const [hero, setHero] = useState(() => storedHero(currentUser, childAccount, randomize))
  const [before] = useState(() => valuesBefore(childAccount ?? currentUser))
  const [updateUser] = useUpdateUserMutation()

  const [save, { isRunning, error }] = useAction(
    async () => {
      const { name, age, avatar } = hero
      const _id = childAccount?._id ?? currentUser?._id
      if (_id) await updateUser({ variables: { _id, simple: { name, age: Number(age) }, avatar, before: { _id, ...before } } })
      await refetchCurrentUser()
      onSubmit()
      if (!isEphemeralUser(currentUser)) return
      showCustomToast(
        'Your hero is Updated! To SAVE YOUR HERO, please create an account.',
        null,
        5000,
        TOAST_POSITION_RESPONSIVE,
        TAMBERLY_SFL_ICON,
        <TamberlyToastFooter showVerify shouldCloseModal />,
      )
    },
    { showsError: true },
  )
  return (
    <HeroCreatorForm
      state={hero}
      setState={setHero}
      onSubmit={save}
      onCancel={onCancel}
      isSaving={isRunning}
      failure={error}
      notLoggedInUser={notLoggedInUser}
    />
  )
}
