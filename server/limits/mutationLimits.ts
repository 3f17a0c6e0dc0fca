import type { FieldArguments } from 'qv-core/graphql/generated/fieldArguments'
import type { UserRecord } from '../store/records'
import { type RateLimiter, rateLimits } from './rateLimits'

/**
 * The rate limit of each mutation, by its audience: only the user ("private"), other people ("visible"), or everybody's lists ("posts").
 * "custom" mutations aren't counted by audience, because `rateLimits` has more specific limits for them.
 */
const MUTATION_LIMITS: Record<keyof FieldArguments['Mutation'], 'private' | 'visible' | 'posts' | 'custom'> = {
  attachedCard: 'custom',
  attachedChapter: 'custom',
  attachedBook: 'custom',
  attachedShelf: 'custom',
  attachedLibrary: 'posts',
  attachedTextCard: 'custom',
  duplicateCardWithChildren: 'custom',
  moveCard: 'visible',
  createRainbowRoad: 'posts',
  updateCard: 'visible',
  updateRainbowRoad: 'visible',
  updatePlatform: 'visible',
  archiveCard: 'visible',
  updateCardRankOrder: 'visible',
  updateTagsOnCard: 'visible',
  runBulkCardJob: 'visible',
  generateReport: 'private',
  followCard: 'visible',
  flagContent: 'visible',
  dismissReports: 'visible',
  bookmarkCard: 'private',
  markCardsReadForLoggedInUser: 'private',
  markCardsUnreadForLoggedInUser: 'private',
  requestAccessToCard: 'visible',
  submitContentEditSuggestion: 'visible',
  notifyGroupsOfTarget: 'posts',
  rsvpToEvent: 'visible',
  addPledge: 'visible',
  deletePledge: 'visible',
  updateTaskActivity: 'visible',
  deleteTaskActivity: 'visible',
  applyToPosting: 'visible',
  updateApplicationStatus: 'visible',
  addCardVote: 'visible',
  addComment: 'custom',
  deleteComment: 'visible',
  createMessageThread: 'custom',
  updateMessageThread: 'visible',
  deleteMessageThread: 'visible',
  updateHasUnreadMessages: 'private',
  updateHasUnreadMessagesBatch: 'private',
  addUserToMessageThread: 'visible',
  addMessage: 'custom',
  updateMessage: 'visible',
  deleteMessage: 'visible',
  reportViolation: 'visible',
  markNotificationsRead: 'private',
  addNotification: 'visible',
  notifyMembership: 'visible',
  addAdminAnnouncement: 'posts',
  setUserNotificationSettings: 'private',
  bulkSetUserNotificationSettings: 'private',
  createGroup: 'visible',
  updateGroup: 'visible',
  deleteGroup: 'visible',
  setGroupDashboard: 'visible',
  updateHasUnreadDashboard: 'private',
  subscribeGroupToContent: 'visible',
  bookmarkEventGroup: 'private',
  addUserToGroup: 'visible',
  letInMembers: 'visible',
  expressInterestInGroup: 'visible',
  respondNotGoingToGroupEvent: 'visible',
  addGroupToUser: 'visible',
  switchActiveGroup: 'private',
  bulkInviteUsersByEmail: 'custom',
  cancelEmailInviteToGroup: 'visible',
  createProduct: 'visible',
  updateProducts: 'visible',
  deleteProduct: 'visible',
  createOrder: 'visible',
  retryInvoice: 'visible',
  cancelSubscriptionForGroupAtPeriodEnd: 'visible',
  generateTicketClaimLink: 'visible',
  claimProductInstance: 'visible',
  onboardGroupConnectedAccount: 'visible',
  generateConnectedAccountLoginLink: 'private',
  createPaymentCardForLoggedInUser: 'visible',
  setCustomerCardSourceAsDefault: 'private',
  deleteCustomerCardSource: 'private',
  createSetupIntentForLoggedInUser: 'visible',
  createCustomerAccountForLoggedInUser: 'visible',
  updateCustomerAccountForLoggedInUser: 'private',
  updateUser: 'visible',
  updateUserSideMenu: 'private',
  logUserEvent: 'private',
  createUser: 'custom',
  createGuardianUser: 'custom',
  createChildUser: 'custom',
  createEphemeralUser: 'custom',
  bulkGenerateUsersFromCsv: 'custom',
  deactivateAccount: 'visible',
  reactivateAccount: 'visible',
  sendPasswordResetForEmail: 'custom',
  resetPasswordWithToken: 'custom',
  updatePassword: 'custom',
  sendVerifyEmail: 'custom',
  verifyEmail: 'private',
  sendSmsVerificationCode: 'custom',
  verifySmsCode: 'custom',
  confirmIdentity: 'custom',
  addPhoneToUser: 'custom',
  followUser: 'visible',
  updateConnection: 'visible',
  flagUser: 'visible',
  unblockUser: 'private',
  pledgeToTasks: 'visible',
  updateUserRoleForUrl: 'visible',
  updateCustomUserRoleForUrl: 'visible',
  loginToChildAccount: 'private',
  updateChildPermissions: 'private',
  updatePermissions: 'private',
  createChildVerificationCode: 'private',
  updateUserChildVerificationCodes: 'private',
  retainEphemeralUserAsChildAccount: 'private',
  claimEphemeralAccount: 'private',
  addOrganization: 'visible',
  deleteOrganization: 'visible',
  syncPushToken: 'private',
  startOrResumeQuest: 'private',
  completeQuestCurrentNode: 'private',
  completeQuest: 'private',
  startOrResumeCourse: 'private',
  completeCourseStep: 'private',
  completeCourseLevel: 'private',
  completeCourse: 'private',
  addCourseSurveyAnswers: 'private',
  addOrUpdateCourseSurveyAnswers: 'private',
  addQuestSurveyAnswers: 'private',
  addOrUpdateQuestSurveyAnswers: 'private',
  issueSkyforgeCredential: 'private',
  setWorkflowState: 'private',
  createTag: 'visible',
  updateTag: 'visible',
  deleteTag: 'visible',
}

/**
 * A visitor's mutation only counts as a tenth, because many visitors can share the IP address of a mobile network, for example to buy
 * tickets for the same event.
 */
const VISITOR_FACTOR = 0.1

/**
 * Counts a mutation against the limits of its user and IP address, and runs it. Its input counts too, because it takes disk space. Failed
 * mutations are refunded, so that they don't use up the limit of others at the same IP address.
 */
export function limitMutation<Result>(name: string, viewer: UserRecord | undefined, args: object, mutate: () => Result): Result {
  // A thief in the account could use up its limits, and keep the owner from restoring it with a link from an email.
  const user = name === 'resetPasswordWithToken' ? undefined : viewer
  const audience = MUTATION_LIMITS[name as keyof typeof MUTATION_LIMITS]
  const counted: [RateLimiter, number][] = [[rateLimits.writtenCharacters, JSON.stringify(args).length]]
  if (user) counted.push([rateLimits.changes, 1])
  if (audience === 'visible' || audience === 'posts') counted.push([rateLimits[audience], user ? 1 : VISITOR_FACTOR])
  for (const [limiter, times] of counted) limiter.consumeFor(user, times)
  const refund = () => {
    for (const [limiter, times] of counted) limiter.consumeFor(user, -times)
  }
  try {
    const result = mutate()
    if (result instanceof Promise) result.catch(refund)
    return result
  } catch (error) {
    refund()
    throw error
  }
}
