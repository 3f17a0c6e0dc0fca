import { useQuestByIdQuery } from 'qv-core/graphql/quest/generated/queries'
import { CredentialPicture } from '../../components/quest/CredentialPicture'
import { isSkillResource, sumAccruedResources } from '../../components/quest/questState'
import { ResourceIcon } from '../../components/quest/ResourceIcon'

/** The rewards of a finished quest. */
export function QuestRewards({ questId }: { questId: string }) {
  const quest = useQuestByIdQuery({ variables: { _id: questId }, skip: !questId }).data?.getQuestById
  const earned = Object.entries(sumAccruedResources(quest?.accruedResources)).filter(([, count]) => count !== 0)
  return (
    <>
      <h2>You completed the quest!</h2>
      <CredentialPicture />
      <div className="quest-resources">
        {earned.map(
          ([type, count]) => isSkillResource(type) && <ResourceIcon key={type} type={type} quantity={count} checked size="80px" hidePlus />,
        )}
      </div>
    </>
  )
}
