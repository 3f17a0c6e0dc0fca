import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import { type Brake, brakes } from './brake'
import type { UserRecord } from './records'

/**
 * Who notices a change. "own" is seen by nobody else; of what is "heard" others see or hear something; "posts" stand in
 * everybody's lists; what is "counted" has a line of its own in `brakes`, where it is known how much it makes. A new change
 * is a compiler's error until it stands here.
 */
const NOTICED: Record<keyof FieldArguments['Mutation'], 'own' | 'heard' | 'posts' | 'counted'> = {
  attachedCard: 'counted',
  attachedChapter: 'counted',
  attachedBook: 'counted',
  attachedShelf: 'counted',
  attachedLibrary: 'posts',
  attachedTextCard: 'counted',
  duplicateCardWithChildren: 'counted',
  moveCard: 'heard',
  createRainbowRoad: 'posts',
  updateCard: 'heard',
  updateRainbowRoad: 'heard',
  updatePlatform: 'heard',
  archiveCard: 'heard',
  updateCardRankOrder: 'heard',
  updateTagsOnCard: 'heard',
  runBulkCardJob: 'heard',
  generateReport: 'own',
  followCard: 'heard',
  flagContent: 'heard',
  bookmarkCard: 'own',
  markCardsReadForLoggedInUser: 'own',
  markCardsUnreadForLoggedInUser: 'own',
  requestAccessToCard: 'heard',
  submitContentEditSuggestion: 'heard',
  notifyGroupsOfTarget: 'posts',
  rsvpToEvent: 'heard',
  addPledge: 'heard',
  deletePledge: 'heard',
  updateTaskActivity: 'heard',
  deleteTaskActivity: 'heard',
  applyToPosting: 'heard',
  updateApplicationStatus: 'heard',
  addCardVote: 'heard',
  addComment: 'counted',
  deleteComment: 'heard',
  createMessageThread: 'counted',
  updateMessageThread: 'heard',
  deleteMessageThread: 'heard',
  updateHasUnreadMessages: 'own',
  updateHasUnreadMessagesBatch: 'own',
  addUserToMessageThread: 'heard',
  addMessage: 'counted',
  updateMessage: 'heard',
  deleteMessage: 'heard',
  reportViolation: 'heard',
  markNotificationsRead: 'own',
  addNotification: 'heard',
  notifyMembership: 'heard',
  addAdminAnnouncement: 'posts',
  setUserNotificationSettings: 'own',
  bulkSetUserNotificationSettings: 'own',
  createGroup: 'heard',
  updateGroup: 'heard',
  deleteGroup: 'heard',
  setGroupDashboard: 'heard',
  updateHasUnreadDashboard: 'own',
  subscribeGroupToContent: 'heard',
  bookmarkEventGroup: 'own',
  addUserToGroup: 'heard',
  letInMembers: 'heard',
  expressInterestInGroup: 'heard',
  respondNotGoingToGroupEvent: 'heard',
  addGroupToUser: 'heard',
  switchActiveGroup: 'own',
  bulkInviteUsersByEmail: 'counted',
  cancelEmailInviteToGroup: 'heard',
  createProduct: 'heard',
  updateProducts: 'heard',
  deleteProduct: 'heard',
  createOrder: 'heard',
  retryInvoice: 'heard',
  cancelSubscriptionForGroupAtPeriodEnd: 'heard',
  generateTicketClaimLink: 'heard',
  claimProductInstance: 'heard',
  onboardGroupConnectedAccount: 'heard',
  generateConnectedAccountLoginLink: 'own',
  createPaymentCardForLoggedInUser: 'heard',
  setCustomerCardSourceAsDefault: 'own',
  deleteCustomerCardSource: 'own',
  createSetupIntentForLoggedInUser: 'heard',
  createCustomerAccountForLoggedInUser: 'heard',
  updateCustomerAccountForLoggedInUser: 'own',
  updateUser: 'heard',
  updateUserSideMenu: 'own',
  logUserEvent: 'own',
  createUser: 'counted',
  createGuardianUser: 'counted',
  createChildUser: 'counted',
  createEphemeralUser: 'counted',
  bulkGenerateUsersFromCsv: 'counted',
  deactivateAccount: 'heard',
  reactivateAccount: 'heard',
  sendPasswordResetForEmail: 'counted',
  resetPasswordWithToken: 'counted',
  updatePassword: 'counted',
  sendVerifyEmail: 'counted',
  verifyEmail: 'own',
  sendSmsVerificationCode: 'counted',
  verifySmsCode: 'counted',
  addPhoneToUser: 'counted',
  followUser: 'heard',
  updateConnection: 'heard',
  flagUser: 'heard',
  unblockUser: 'own',
  pledgeToTasks: 'heard',
  updateUserRoleForUrl: 'heard',
  updateCustomUserRoleForUrl: 'heard',
  loginToChildAccount: 'own',
  updateChildPermissions: 'own',
  updatePermissions: 'own',
  createChildVerificationCode: 'own',
  updateUserChildVerificationCodes: 'own',
  retainEphemeralUserAsChildAccount: 'own',
  claimEphemeralAccount: 'own',
  addOrganization: 'heard',
  deleteOrganization: 'heard',
  syncPushToken: 'own',
  startOrResumeQuest: 'own',
  completeQuestCurrentNode: 'own',
  completeQuest: 'own',
  startOrResumeCourse: 'own',
  completeCourseStep: 'own',
  completeCourseLevel: 'own',
  completeCourse: 'own',
  addCourseSurveyAnswers: 'own',
  addOrUpdateCourseSurveyAnswers: 'own',
  addQuestSurveyAnswers: 'own',
  addOrUpdateQuestSurveyAnswers: 'own',
  issueSkyforgeCredential: 'own',
  setWorkflowState: 'own',
  createTag: 'heard',
  updateTag: 'heard',
  deleteTag: 'heard',
}

/** A whole town may come through one mobile network, to buy tickets for one. */
const VISITOR = 0.1

/**
 * Every change counts, and what others notice counts more. Each letter takes room on the disk, whoever reads it. What was refused
 * has changed nothing: whoever tries in vain keeps nobody else at his place from anything.
 */
export function countChange<Done>(name: string, user: UserRecord | undefined, sent: object, change: () => Done): Done {
  const noticed = NOTICED[name as keyof typeof NOTICED]
  const counted: [Brake, number][] = user
    ? [
        [brakes.changes, 1],
        [brakes.writtenLetters, JSON.stringify(sent).length],
      ]
    : []
  if (noticed === 'heard' || noticed === 'posts') counted.push([brakes[noticed], user ? 1 : VISITOR])
  for (const [brake, times] of counted) brake.takeFor(user, times)
  const takeBack = () => {
    for (const [brake, times] of counted) brake.takeFor(user, -times)
  }
  try {
    const done = change()
    if (done instanceof Promise) done.catch(takeBack)
    return done
  } catch (error) {
    takeBack()
    throw error
  }
}
