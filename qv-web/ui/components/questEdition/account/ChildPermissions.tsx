import { useApolloClient } from '@apollo/client/react'
import { useUpdateChildPermissionsMutation } from 'qv-core/graphql/user/generated/mutations'
import { GetChildrenAccounts } from 'qv-core/graphql/user/generated/queries'
import { useRef, useState } from 'react'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { IconButton } from '../../../dsc/button/IconButton'
import { MinusIcon } from '../../../dsc/icons'
import { CHILD_FEATURE_SETS, ChildFeatureSet } from '../../account/childFeatures'
import { ListEnd } from '../../generic/PagedList'
import { HINT_ANIMATION } from '../editionIcons'
import { heroLook, heroName } from '../heroes/heroes'
import { MiniAvatar } from '../heroes/MiniAvatar'
import { useFamily } from '../heroes/useFamily'
import { FeatureSetToggle } from './FeatureSetToggle'
import { withFeature } from './featureSets'

type SetPermission = (childId: string, feature: ChildFeatureSet, isOn: boolean) => Promise<unknown>

/** The permissions of each hero, grouped by permission. */
export default function ChildPermissions() {
  const family = useFamily()
  const setPermission = useSetPermission()
  return [ChildFeatureSet.SharePhotos, ChildFeatureSet.DisplayName].map((feature) => (
    <PermissionPanel key={feature} permissionType={feature} family={family} setPermission={setPermission} />
  ))
}

/** Changes run one after the other: a late response would replace the result of a newer change on screen. */
function useSetPermission(): SetPermission {
  const client = useApolloClient()
  const [update] = useUpdateChildPermissionsMutation()
  const last = useRef<Promise<unknown>>(Promise.resolve())
  return (childId, feature, isOn) => {
    const change = last.current.then(() => {
      const children = client.readQuery({ query: GetChildrenAccounts })?.getChildrenAccounts?.results
      const before = children?.find((child) => child?._id === childId)?.featureSets ?? []
      return update({ variables: { input: { childId, featureSets: withFeature(before, feature, isOn) }, before } })
    })
    last.current = change.catch(() => undefined)
    return change
  }
}

interface PermissionPanelProps {
  permissionType: ChildFeatureSet
  family: ReturnType<typeof useFamily>
  setPermission: SetPermission
}

function PermissionPanel({ permissionType, family, setPermission }: PermissionPanelProps) {
  const [isExplained, setIsExplained] = useState(false)
  const { title, description } = CHILD_FEATURE_SETS[permissionType]
  return (
    <section className="sky-card">
      <header className="settings-row">
        <h2>{title}</h2>
        <IconButton
          className="permission-hint"
          label={`About "${title}"`}
          aria-expanded={isExplained}
          onClick={() => setIsExplained(!isExplained)}
        >
          {isExplained ? (
            <MinusIcon />
          ) : (
            <LottieAnimation lottieData={HINT_ANIMATION} width={100} height={100} customStyle={{ opacity: 1 }} />
          )}
        </IconButton>
      </header>
      {isExplained && <p>{description}</p>}
      {family.items?.map((child) => (
        <div key={child._id} className="settings-row">
          <MiniAvatar {...heroLook(child)} />
          <span className="settings-name">{heroName(child)}</span>
          <FeatureSetToggle
            label={`${title}: ${heroName(child)}`}
            isOn={Boolean(child.featureSets?.includes(permissionType))}
            onChange={(isOn) => setPermission(child._id, permissionType, isOn)}
          />
        </div>
      ))}
      <ListEnd list={family} hasMoreButton />
    </section>
  )
}
