import { useUpdatePlatformMutation } from 'qv-core/graphql/card/generated/mutations'
import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { use, useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { FilledTextField } from '../../dsc/input/FilledTextField'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import { useFetchCard } from '../card/useFetchCard'
import { useAction } from '../generic/useAction'
import { useFormSpecMaker } from '../group/customSignup/useGenGroupFormSpec'

/** Uses a group's sign-up questions for the whole platform. The group becomes the owner of these questions. */
export default function PlatformSurveyGenerator() {
  const [groupId, setGroupId] = useState('')
  const { data, loading, error } = useGroupByIdQuery({ variables: { _id: groupId }, skip: !groupId })
  const platform = useFetchCard('root')
  const makeFormSpec = useFormSpecMaker()
  const { showToast } = use(ToastContext)
  const [updatePlatform] = useUpdatePlatformMutation()

  const group = data?.groupById
  const formUrl = group?.settings?.formSpec?.url
  const form = useFetchCard(formUrl)
  const settings = platform.data?.cardByUrl?.platformSettings
  const isInvalid = Boolean(groupId) && !loading && (Boolean(error) || !group)

  const isLoading = loading || platform.loading || form.loading
  const describe = (exists: boolean, name: string) => {
    if (isLoading) return undefined
    return exists ? `${name} exists.` : group && `${name} does not exist.`
  }
  const findings = [
    settings?.platformGroupOwner && `Current Platform Group Owner: ${settings.platformGroupOwner}`,
    settings?.forms?.[0]?.formCardUrl && `Current Platform Formspec URL: ${settings.forms[0].formCardUrl}`,
    formUrl && `Group Form Spec URL exists: ${formUrl}`,
    describe(Boolean(form.data?.cardByUrl), 'Group formspec'),
    describe(Boolean(platform.data?.cardByUrl), 'Platform card'),
  ]

  const [setSurvey, survey] = useAction(async () => {
    const forms = [{ formCardUrl: formUrl ?? (await makeFormSpec(group!)), respondents: ['USER'] }]
    await updatePlatform({ variables: { input: { platformSettings: { forms, platformGroupOwner: groupId } } } })
    await platform.refetch()
  })
  const [setOwner, owner] = useAction(async () => {
    await updatePlatform({ variables: { input: { platformSettings: { platformGroupOwner: groupId } } } })
    await platform.refetch()
  })

  return (
    <section className="platform-tool">
      <h2>Generate Root Group Form spec and set as platform level survey</h2>
      <p>
        Input the group ID and click the 'Create' button to create a group formspec and then set it as the owner of the platform formspec.
      </p>
      <FilledTextField
        label="Group Id, e.g. kQ3vT8mPzR5cYw2Na"
        value={groupId}
        onChange={(text) => setGroupId(text.trim())}
        error={isInvalid}
        helperText={isInvalid ? 'Invalid group' : group?.profile?.full_name || undefined}
      />
      {group && (
        <Button loading={survey.isRunning} onClick={setSurvey}>
          Create Group Form Spec and set as platform survey
        </Button>
      )}
      <ul>
        {findings.filter(Boolean).map((finding) => (
          <li key={finding}>{finding}</li>
        ))}
      </ul>
      {group && (
        <>
          <h3>Change Platform Survey owner</h3>
          <p>
            This will change the platformGroupOwner field on the platform card to the groupId in the input above. This can be used to
            effectively set which group controls editing of the platform survey. It is important to note this does not change the url of the
            current platform formspec.
          </p>
          <Button
            variant="secondary"
            loading={owner.isRunning}
            onClick={() => (formUrl ? setOwner() : showToast('No group formspec url exists', null, 5000))}
          >
            Change Platform Owner to {groupId}
          </Button>
          {owner.isDone && <p role="status">Successsfully updated platform card owner</p>}
        </>
      )}
    </section>
  )
}
