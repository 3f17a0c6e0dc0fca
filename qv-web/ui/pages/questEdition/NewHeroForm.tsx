import { useCreateChildUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { GetChildrenAccounts } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useAction } from '../../components/generic/useAction'
import { HeroCreatorForm, type HeroRecord } from '../../components/questEdition/heroes/HeroCreatorForm'
import { NEW_HERO_LOOK } from '../../components/questEdition/heroes/heroes'
import { useModal } from '../../dsc/overlay/useModal'

/** A guardian creates a hero for a child, and stays logged in as themselves. */
export function NewHeroForm() {
  const { closeModal } = useModal()
  const [hero, setHero] = useState<HeroRecord>({ avatar: NEW_HERO_LOOK, name: '', age: '' })
  const [createChild] = useCreateChildUserMutation({ refetchQueries: [GetChildrenAccounts] })
  const [create, { isRunning, error }] = useAction(
    async () => {
      const { name, age, avatar } = hero
      await createChild({ variables: { input: { name, simple: { age: Number(age), name }, avatar } } })
      closeModal()
    },
    { showsError: true },
  )
  return (
    <div className="sky-page">
      <HeroCreatorForm state={hero} setState={setHero} onSubmit={create} onCancel={closeModal} isSaving={isRunning} failure={error} />
    </div>
  )
}
