import { type RainbowRoadNodeInput, SurveyPhase } from 'qv-core/graphql/generated/schemaTypes'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { toAliasItemInput } from '../../components/card/aliases/aliasDisplayInfo'
import { PictureField, SwitchRow } from '../../components/quest/builder/fields'
import { QUESTABLE_ROAD, type Road } from '../../components/quest/road/roadNodes'
import { getDefaultCoverImage, getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { FilledTextField } from '../../dsc/input/FilledTextField'
import { DscButton } from '../../dsc/pager/DscButton'
import { ModalSelect } from '../../dsc/select/ModalSelect'
import type { ImageUploadState } from '../../dsc/upload/imageUploadState'
import './RainbowRoadNodeForm.css'

interface NodeFormProps {
  title: string
  buttonText: string
  node?: RainbowRoadNodeInput
  onSubmit(node: RainbowRoadNodeInput): void
}

const PHASES = { [SurveyPhase.Pre]: 'Pre', [SurveyPhase.Post]: 'Post' }

function useChosenPicture(stored: string | null | undefined) {
  const [isOn, setIsOn] = useState(Boolean(stored))
  const [state, setState] = useState<ImageUploadState>({ image: stored ?? '' })
  return { isOn, setIsOn, state, setState, value: isOn ? state.image : null, isUploading: isOn && Boolean(state.loading) }
}

/** Edits the look of a stop. */
export function RainbowRoadNodeForm(props: NodeFormProps) {
  return <NodeForm {...props} />
}

/** Edits the look of a quest's stop, and whether it comes before or after the creations. */
export function QuestNodeForm(props: NodeFormProps) {
  return <NodeForm {...props} asksForPhase />
}

export const getNodeForm = ({ subtype }: Pick<Road, 'subtype'>) => (subtype === QUESTABLE_ROAD ? QuestNodeForm : RainbowRoadNodeForm)

function NodeForm({ title: heading, buttonText, node, onSubmit, asksForPhase = false }: NodeFormProps & { asksForPhase?: boolean }) {
  const { t } = useTranslation()
  const [title, setTitle] = useState(node?.title ?? '')
  const icon = useChosenPicture(node?.icon)
  const background = useChosenPicture(node?.backgroundImage)
  const [showMetaInformation, setShowMetaInformation] = useState(Boolean(node?.showMetaInformation))
  const [preOrPost, setPreOrPost] = useState<SurveyPhase>(node?.preOrPost ?? SurveyPhase.Pre)
  if (!node) return <p className="rr-edit-node">Hmmm....</p>

  const isUploading = icon.isUploading || background.isUploading
  function submit(event?: FormEvent) {
    event?.preventDefault()
    if (isUploading) return
    const alias = node?.alias && toAliasItemInput(node.alias)
    const pictures = { icon: icon.value, backgroundImage: background.value }
    onSubmit({ alias, title, ...pictures, showMetaInformation, ...(asksForPhase && { preOrPost }) })
  }

  return (
    <form className="rr-edit-node" onSubmit={submit}>
      <h1>{heading}</h1>
      <FilledTextField label={t('common:global.nouns.title', 'Title')} value={title} onChange={setTitle} />
      <SwitchRow label="Custom Icon" value={icon.isOn} onChange={icon.setIsOn} />
      {icon.isOn && <PictureField isRound state={icon.state} setState={icon.setState} fallback={getDefaultThumbImage(title)} />}
      <SwitchRow label="Custom Background Image" value={background.isOn} onChange={background.setIsOn} />
      {background.isOn && <PictureField state={background.state} setState={background.setState} fallback={getDefaultCoverImage(title)} />}
      <SwitchRow label="Show Meta Info" value={showMetaInformation} onChange={setShowMetaInformation} />
      {asksForPhase && (
        <div>
          <ModalSelect
            title="Pre or Post"
            prompt="Select..."
            value={preOrPost}
            options={[SurveyPhase.Pre, SurveyPhase.Post]}
            displayValues={PHASES}
            onChange={(phase) => phase && setPreOrPost(phase)}
          />
          <p>Whether it comes before or after the creations of the quest.</p>
        </div>
      )}
      <DscButton type="medium" disabled={isUploading} onClick={submit}>
        {buttonText}
      </DscButton>
    </form>
  )
}
