import {
  type CourseItemsInput,
  type CourseLevelInput,
  type CreationItemsInput,
  type CreationLevelInput,
  SkillResource,
} from 'qv-core/graphql/generated/schemaTypes'
import { compact, withoutTypename } from 'qv-core/utilities/objects'
import type { ContentCard } from '../../card/contentCard'
import { questionToFormState, type SurveyQuestionFormState } from '../survey/questions'

// The fields that only courses, creations and surveys have. The form keeps them in the format in which they are sent.

export interface LessonState {
  courseItems?: CourseItemsInput | null
  creationItems?: CreationItemsInput | null
  surveyQuestions?: SurveyQuestionFormState[] | null
}

export const getNewStep = (number: number) => ({ text: `Step ${number}`, useImage: false, image: '', fullPage: false, pageBreak: false })

export const DEFAULT_COURSE_LEVEL: CourseLevelInput = {
  title: 'New Level',
  media: '',
  video: '',
  resource: SkillResource.Wood,
  steps: [getNewStep(1)],
  preSurvey: [],
  postSurvey: [],
}

type Course = NonNullable<ContentCard['courseItems']>
type Creation = NonNullable<ContentCard['creationItems']>

const getLevel = ({ steps, preSurvey, postSurvey, ...level }: NonNullable<NonNullable<Course['levels']>[number]>): CourseLevelInput => ({
  ...withoutTypename(level),
  steps: steps?.map(withoutTypename) ?? [getNewStep(1)],
  preSurvey: preSurvey?.map(questionToFormState) ?? [],
  postSurvey: postSurvey?.map(questionToFormState) ?? [],
})

const getCourse = ({ levels, ...course }: Course): CourseItemsInput => ({
  ...withoutTypename(course),
  levels: compact(levels ?? []).map(getLevel),
})

type WithTitle = { title?: string | null } | null

/** A creation has a state for every level of its course. Existing states keep their position. */
export const matchCourseLevels = (
  courseLevels: readonly WithTitle[],
  levels: readonly (CreationLevelInput | null)[] | null | undefined,
): CreationLevelInput[] =>
  courseLevels.map((level, index) => {
    const { title, description, image } = levels?.[index] ?? {}
    return { title: title ?? level?.title, description: description ?? '', image: image ?? '' }
  })

function getCreation({ course, silhouetteImage, levels }: Creation): CreationItemsInput {
  const stored = levels?.map((level) => level && withoutTypename(level))
  const courseLevels = course?.courseItems?.levels
  return { courseUrl: course?.url, silhouetteImage, levels: courseLevels ? matchCourseLevels(courseLevels, stored) : stored }
}

export const getLessonState = ({ courseItems, creationItems, surveyQuestions }: Partial<ContentCard>): LessonState => ({
  courseItems: courseItems && getCourse(courseItems),
  creationItems: creationItems && getCreation(creationItems),
  surveyQuestions: surveyQuestions?.map(questionToFormState),
})
