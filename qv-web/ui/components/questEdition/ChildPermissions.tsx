import { useUpdateChildPermissionsMutation } from 'qv-core/graphql/user/generated/mutations'
import { useGetChildrenAccountsQuery } from 'qv-core/graphql/user/generated/queries'
import { useRef, useState } from 'react'
import { IconButton } from '../../dsc/button/IconButton'
import { InfoIcon, MinusIcon } from '../../dsc/icons'
import { CHILD_FEATURE_SETS, ChildFeatureSet } from '../account/childFeatures'
import { FeatureSwitch } from './FeatureSwitch'
import { withFeature } from './featureSets'
import type { ChildAccount } from './HeroEdit'
import { heroLook, heroName } from './heroes'
import { MiniAvatar } from './MiniAvatar'

type SetPermission = (child: ChildAccount, feature: ChildFeatureSet, isOn: boolean) => Promise<void>

/** What each hero may do, permission by permission. */
export default function ChildPermissions() {
  const { data } = useGetChildrenAccountsQuery()
  const children = (data?.getChildrenAccounts?.results ?? []).filter((child) => child !== null)
  const setPermission = useSetPermission()
  return [ChildFeatureSet.SharePhotos, ChildFeatureSet.DisplayName].map((feature) => (
    <PermissionPanel key={feature} permissionType={feature} childAccounts={children} setPermission={setPermission} />
  ))
}

/** The server takes a child's whole list: one change follows the other and begins with what the last has left. */
function useSetPermission(): SetPermission {
  const [update] = useUpdateChildPermissionsMutation()
  const last = useRef<Promise<unknown>>(Promise.resolve())
  const known = useRef(new Map<string, readonly string[]>())
  return (child, feature, isOn) => {
    const change = last.current.then(async () => {
      const featureSets = withFeature(known.current.get(child._id) ?? child.featureSets, feature, isOn)
      await update({ variables: { input: { childId: child._id, featureSets } } })
      known.current.set(child._id, featureSets)
    })
    last.current = change.catch(() => undefined)
    return change
  }
}

interface PermissionPanelProps {
  permissionType: ChildFeatureSet
  childAccounts: ChildAccount[]
  setPermission: SetPermission
}

function PermissionPanel({ permissionType, childAccounts, setPermission }: PermissionPanelProps) {
  const [isExplained, setIsExplained] = useState(false)
  const { title, description } = CHILD_FEATURE_SETS[permissionType]
  return (
    <section className="sky-card">
      <header className="settings-row">
        <h2>{title}</h2>
        <IconButton label={`About "${title}"`} aria-expanded={isExplained} onClick={() => setIsExplained(!isExplained)}>
          {isExplained ? <MinusIcon /> : <InfoIcon />}
        </IconButton>
      </header>
      {isExplained && <p>{description}</p>}
      {childAccounts.map((child) => (
        <div key={child._id} className="settings-row">
          <MiniAvatar {...heroLook(child)} />
          <span className="settings-name">{heroName(child)}</span>
          <FeatureSwitch
            label={`${title}: ${heroName(child)}`}
            isOn={Boolean(child.featureSets?.includes(permissionType))}
            onChange={(isOn) => setPermission(child, permissionType, isOn)}
          />
        </div>
      ))}
    </section>
  )
}
