import { useCurrentUser } from 'qv-core/client/currentUser'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useDeactivateAccountMutation, useLoginToChildAccountMutation } from 'qv-core/graphql/user/generated/mutations'
import { GetChildrenAccounts } from 'qv-core/graphql/user/generated/queries'
import { isChild } from '../../components/account/userKinds'
import { useAction } from '../../components/generic/useAction'
import { useQuest } from '../../components/quest/useQuest'
import { useSwitchAccount } from '../../components/questEdition/account/useSwitchAccount'
import { HeroAvatar } from '../../components/questEdition/heroes/HeroAvatar'
import type { ChildAccount } from '../../components/questEdition/heroes/HeroEdit'
import { heroLook, heroName } from '../../components/questEdition/heroes/heroes'
import { HERO_MODAL } from '../../components/questEdition/modalOptions'
import { SkyError } from '../../components/questEdition/SkyPage'
import { HeroEdit } from '../../components/questEdition/screens'
import { TamberlyLoader } from '../../components/questEdition/TamberlyLoader'
import { Button } from '../../dsc/button/Button'
import { useDelayedLoading } from '../../dsc/feedback/useDelayedLoading'
import { CheckmarkIcon, PencilIcon, TrashIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'

/** Buttons to play as a hero, edit it or delete it. */
export function HeroOptions({ childAccount }: { childAccount: ChildAccount }) {
  const { currentUser } = useCurrentUser()
  const { closeModal } = useModal()
  const enterAccount = useSwitchAccount()
  const editHero = useHeroEditor(childAccount)
  const [logIn] = useLoginToChildAccountMutation()
  const [deactivate] = useDeactivateAccountMutation({ refetchQueries: [GetChildrenAccounts] })
  const isPlaying = childAccount._id === currentUser?._id
  const name = heroName(childAccount)
  const look = heroLook(childAccount)

  const [play, playing] = useAction(
    async () => {
      const { data } = await logIn({ variables: { input: { childId: childAccount._id } } })
      await enterAccount(data?.loginToChildAccount?.token, '/')
    },
    { showsError: true },
  )
  const [remove, removing] = useAction(() => deactivate({ variables: { userId: childAccount._id } }).then(closeModal), {
    confirm: `Confirm you want to delete ${name}'s account. Everything that ${name} has earned and built will be deleted as well.`,
    confirmLabel: 'Delete',
    isDestructive: true,
  })
  const isSlow = useDelayedLoading(playing.isRunning)
  if (isSlow && playing.isRunning) return <TamberlyLoader loadingText="Switching Hero..." />

  return (
    <div className="sky-page hero-options">
      <HeroAvatar avatar={look.avatar} colors={look} />
      <h1>{name}</h1>
      <SkyError>{playing.error && 'Verify your email to login as a child.'}</SkyError>
      {isPlaying ? (
        <p>
          <CheckmarkIcon /> Playing as {name}
        </p>
      ) : (
        <Button icon={<CheckmarkIcon />} loading={playing.isRunning} onClick={play}>
          Play as {name}
        </Button>
      )}
      <div className="sky-actions">
        <Button variant="secondary" icon={<PencilIcon />} disabled={isChild(currentUser) && !isPlaying} onClick={editHero}>
          EDIT
        </Button>
        <Button variant="secondary" icon={<TrashIcon />} disabled={isChild(currentUser)} loading={removing.isRunning} onClick={remove}>
          DELETE
        </Button>
      </div>
    </div>
  )
}

function useHeroEditor(childAccount: ChildAccount) {
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const quest = useQuest(APP_CONFIG.public.main_quest_url ?? '')
  const hidesUnlocked = Boolean(quest && quest.isComplete) && childAccount._id !== currentUser?._id
  return () =>
    newModal(
      ({ close, closeAll }) => (
        <div className="sky-page">
          <HeroEdit childAccount={childAccount} notLoggedInUser={hidesUnlocked} onSubmit={closeAll} onCancel={close} />
        </div>
      ),
      { ...HERO_MODAL, widen: true, addShadow: true },
    )
}
