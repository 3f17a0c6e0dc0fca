import type { CreationLevelInput } from 'qv-core/graphql/generated/schemaTypes'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { CARD_COURSE } from '../../card/cardTypes'
import { useDraftState } from '../../editing/FormDraft'
import { useCardValues } from '../../editing/useCardValues'
import type { FoundCard } from '../../search/useCardSearch'
import { CreationThumb } from '../CreationThumb'
import { DescriptionField, TitleField } from './BasicFields'
import { CardPicker } from './CardPicker'
import { EntryEditor, type EntryProps } from './EntryEditor'
import { EntryList } from './EntryList'
import { type LessonFormProps, LessonFrame } from './LessonFrame'
import { matchCourseLevels } from './lessonState'
import { PictureInput } from './PictureInput'

const COURSES = [CARD_COURSE]

/** The form of a creation, which grows with each level of a course. */
export function CreationForm({ courseTitle, ...props }: LessonFormProps & { courseTitle?: string | null }) {
  const { t } = useTranslation('common', { keyPrefix: 'creation_form' })
  const { state, handleUpdateState } = useCardValues()
  const [selectedTitle, setSelectedTitle] = useDraftState('courseTitle', courseTitle)
  const { title, mediaIcon, mediaThumb, creationItems } = state
  const levels = compact(creationItems?.levels ?? [])
  const defaultPicture = getDefaultThumbImage(title)
  const change = (changes: typeof creationItems) =>
    handleUpdateState((previous) => ({ creationItems: { ...previous.creationItems, ...changes } }))

  function selectCourse({ url, title, courseItems }: FoundCard) {
    setSelectedTitle(title)
    change({ courseUrl: url, levels: courseItems?.levels ? matchCourseLevels(courseItems.levels, levels) : levels })
  }
  const content = (
    <>
      <PictureInput
        label={t('start_image', 'Upload the initial starting state image for the creation (required)')}
        value={mediaIcon}
        onChange={(url) => handleUpdateState({ mediaIcon: url })}
        isRound
        fallback={defaultPicture}
      />
      <PictureInput
        label={t(
          'background_image',
          'Upload the background image for the creation - currently this will be used across all creation states (optional)',
        )}
        value={mediaThumb}
        onChange={(url) => handleUpdateState({ mediaThumb: url })}
        isRound
        fallback={defaultPicture}
      />
      <PictureInput
        label={t('silhouette', 'Upload a silhouetted version of the final creation (optional)')}
        value={creationItems?.silhouetteImage}
        onChange={(silhouetteImage) => change({ silhouetteImage })}
        isRound
        fallback={defaultPicture}
      />
      <TitleField />
      <DescriptionField />
      {props.chapterTitle && (
        <p className="field-hint">
          {t('is_asked', 'If {{chapter}} belongs to a quest, everyone on it has to build this as well before the last stops open.', {
            chapter: props.chapterTitle,
          })}
        </p>
      )}
      <CardPicker
        label={t(
          'choose_course',
          'Choose a course to associate this creation with. For each level, select an image to represent the state of the creation after successful completion (required for every level)',
        )}
        prompt={t('select_course', 'Select Course')}
        searchTitle={t('select_a_course', 'Select a Course')}
        types={COURSES}
        card={{ title: selectedTitle }}
        onSelect={selectCourse}
      />
      {creationItems?.courseUrl && (
        <EntryList
          name="level"
          label={t('levels', 'Levels')}
          labels={levels.map((level, index) => (
            <span key={index} className="creation-level">
              {level.image && <CreationThumb foreground={level.image} background={mediaThumb} title={title} hideTitle />}
              {level.title}
            </span>
          ))}
          state={levels}
          onChange={(changed) => change({ levels: changed })}
          Editor={CreationLevelDetails}
          editorProps={{ creationTitle: title, background: mediaThumb }}
          hideAddDeleteButtons
        />
      )}
    </>
  )
  const isReady = Boolean(title?.trim() && creationItems?.courseUrl)
  return <LessonFrame {...props} pages={[{ title: props.title, content }]} isReady={isReady} />
}

interface LevelDetailsProps extends EntryProps<CreationLevelInput> {
  creationTitle?: string | null
  background?: string | null
}

function CreationLevelDetails({ creationTitle, background, ...props }: LevelDetailsProps) {
  const { t } = useTranslation()
  return (
    <EntryEditor title={props.entry.draft.first.title || t('common:level', 'Level')} {...props}>
      {({ title, description, image }, change) => (
        <>
          <PictureInput
            label={t('common:creation_image_select', 'Creation Image Select')}
            value={image}
            onChange={(url) => change({ image: url })}
            isRound
            fallback={getDefaultThumbImage(creationTitle)}
          />
          <div className="creation-level-preview">
            <CreationThumb foreground={image} background={background} title={creationTitle} />
          </div>
          <FilledTextField label={t('common:title', 'Title')} value={title ?? ''} onChange={(text) => change({ title: text })} />
          <FilledTextField
            label={t('common:description', 'Description')}
            multiline
            value={description ?? ''}
            onChange={(text) => change({ description: text })}
          />
        </>
      )}
    </EntryEditor>
  )
}
