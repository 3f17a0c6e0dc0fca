// A quest leads along the stops of a road (`rainbow_road`), and a course has levels with steps. Authors may edit both while people are on
// their way, so progress is stored by URLs and ids, not by positions. Completed parts stay completed, new or moved ones have to be done,
// and parts that were removed or that the user can't view are skipped. A quest ends when all stops are done and all creations are built.

import type { QuestSurveyAnswersInput, UserCourseSurveyAnswersInput } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { findCard, redactCard } from '../card/card'
import { ensure } from '../errors'
import { filterValues } from '../input/withoutNulls'
import { canViewCard } from '../permissions'
import { cards, type UserRecord } from '../store/records'
import {
  completeCourse,
  completeLevel,
  completeStep,
  courseAt,
  coursesOf,
  creationsOf,
  getOwnCourse,
  resourcesOf,
  startCourse,
  stateOf,
  surveyQuestionsOf,
  type UserCourseRecord,
} from './course'
import { credentials, issueCredential } from './credentials'
import {
  completeNode,
  completeQuest,
  currentNodeOf,
  doneNodesOf,
  getOwnQuest,
  hasEnded,
  type QuestRecord,
  questionsOf,
  questOn,
  quests,
  saveProgress,
  startQuest,
} from './quest'
import { saveAnswers, surveyAnswers } from './surveyAnswers'
import { workflowResolvers } from './workflow'

/** Completes the quest if only this course's creation was missing. */
function completeQuestOf({ questId }: UserCourseRecord) {
  const quest = quests.get(questId)
  if (quest) saveProgress(quest)
}

function answerCourse(user: UserRecord, { userCourseId, position, questionAndAnswers }: UserCourseSurveyAnswersInput, replace: boolean) {
  const course = getOwnCourse(user, userCourseId)
  return saveAnswers({ userCourseId, position }, surveyQuestionsOf(course, position), questionAndAnswers, replace)
}

function answerQuest(user: UserRecord, { questId, questionAndAnswers }: QuestSurveyAnswersInput, replace: boolean) {
  const saved = saveAnswers({ questId }, questionsOf(getOwnQuest(user, questId)), questionAndAnswers, replace)
  ensure(
    saved.length > 0 || questionAndAnswers.length === 0,
    "This survey is no longer part of the quest, so your answers can't be sent. They are kept on this device.",
  )
  return saved
}

const resolvers: Resolvers = {
  Query: {
    getQuestById(_, { _id }, { viewer }) {
      const quest = quests.get(_id)
      return viewer && quest?.userId === viewer._id ? quest : null
    },
    getQuestForLoggedInUserByRainbowRoadId: (_, { rainbowRoadId }, { viewer }) => questOn(viewer, cards.get(rainbowRoadId)),
    getQuestForLoggedInUserByRainbowRoadUrl: (_, { rainbowRoadUrl }, { viewer }) => questOn(viewer, findCard(rainbowRoadUrl)),
    getUserCourse: (_, key, { viewer }) => viewer && courseAt(viewer, key),
    getVerifiableCredentialsForSubjectDid(_, { subjectDid, storageTypes }, { viewer }) {
      const issued = credentials.get(viewer?._id)
      const types = filterValues(storageTypes)
      return issued?.subjectDid === subjectDid && (!types || types.includes(issued.storageType)) ? [issued.credential] : []
    },
  },

  Mutation: {
    startOrResumeQuest: (_, { rainbowRoadUrl }, { user }) => startQuest(user, findCard(rainbowRoadUrl)),
    completeQuestCurrentNode: (_, { questId, node, url }, { user }) => completeNode(getOwnQuest(user, questId), url, node ?? undefined),
    completeQuest: (_, { questId }, { user }) => completeQuest(getOwnQuest(user, questId)),

    startOrResumeCourse(_, key, { user }) {
      if (key.questId) getOwnQuest(user, key.questId)
      return startCourse(user, key)
    },
    completeCourseStep: (_, { userCourseId, ...step }, { user }) => completeStep(getOwnCourse(user, userCourseId), step),
    completeCourseLevel(_, { userCourseId, level, levelId }, { user }) {
      const course = completeLevel(getOwnCourse(user, userCourseId), level, levelId)
      completeQuestOf(course)
      return course
    },
    completeCourse(_, { userCourseId }, { user }) {
      const course = completeCourse(getOwnCourse(user, userCourseId))
      completeQuestOf(course)
      return course
    },

    addCourseSurveyAnswers: (_, { input }, { user }) => answerCourse(user, input, false),
    addOrUpdateCourseSurveyAnswers: (_, { input }, { user }) => answerCourse(user, input, true),
    addQuestSurveyAnswers: (_, { input }, { user }) => answerQuest(user, input, false),
    addOrUpdateQuestSurveyAnswers: (_, { input }, { user }) => answerQuest(user, input, true),

    issueSkyforgeCredential(_, { subjectDid, storageType }, { user }) {
      const { _id, ...issued } = issueCredential(user, subjectDid, storageType ?? 'CERAMIC')
      return { ...issued, storageId: _id }
    },
  },

  Quest: {
    isComplete: (quest: QuestRecord) => hasEnded(quest),
    currentNode: (quest: QuestRecord) => currentNodeOf(quest),
    doneNodes: (quest: QuestRecord) => doneNodesOf(quest),
    rainbowRoad: ({ rainbowRoadId }, _, { viewer }) => redactCard(viewer, cards.get(rainbowRoadId)),
    coursesState: ({ _id }) => ({
      all: { type: 'PaginatedUserCourses', cursor: null, hasMore: false, results: coursesOf(_id) },
    }),
    surveyAnswers: ({ _id }) => surveyAnswers.list({ questId: _id }),
    creationsState: ({ _id }, _, { viewer }) => creationsOf(_id).filter(({ creation }) => canViewCard(viewer, creation)),
    accruedResources: ({ _id }) => resourcesOf(_id),
  },
  UserCourse: {
    currentState: (course: UserCourseRecord) => stateOf(course),
    preSurveyAnswers: ({ _id }) => surveyAnswers.list({ userCourseId: _id, position: 'pre' }),
    postSurveyAnswers: ({ _id }) => surveyAnswers.list({ userCourseId: _id, position: 'post' }),
  },
}

export const questResolvers = [resolvers, workflowResolvers]
