import type { ApolloClient } from '@apollo/client'
import type { TFunction } from 'i18next'
import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import type { FormGeneratorSchema, QuestionPanelSpec, QuestionSpec } from '../../form/formSchema'
import { explainVisibility, settingsText } from '../groupText'
import { HAS_SPACES, MAX_CODE_LENGTH, MIN_CODE_LENGTH, WITHOUT_SPACES } from '../settings/shortCode'

interface GroupFormOptions {
  mode: 'Create' | 'Edit'
  /** Replaces the word "Group" in texts: the name of the group's template or, when editing, of the group itself. */
  name?: string
  /** The group's name, as entered so far. */
  groupName?: string
  /** False for a group without a template. It has no sections, so the form ends after the settings. */
  hasSections?: boolean
  /** Whether there are surveys that the group can answer about itself. Otherwise, the form has no such step. */
  hasSurveys: boolean
  client: ApolloClient
  t: TFunction
}

/** The steps in which a group is created or edited. The group's checklist uses their ids too. */
export function getGroupForm(options: GroupFormOptions): FormGeneratorSchema {
  const { mode, name = 'Group', groupName, hasSections = true, hasSurveys, client, t } = options
  const text = (key: string, defaultValue: string) =>
    t(`common:imports.qvWeb.ui.components.group.newGroupOverlay.${key}`, { defaultValue, noun: name.toLowerCase() })
  const isNew = mode === 'Create'
  const basicInfo = text('basic_info_header', 'Basic Info')
  const next = { text: 'Next' }
  const finish: Pick<QuestionPanelSpec, 'button' | 'action'> = {
    button: { text: 'Finish' },
    action: { default: { action: 'SUBMIT', target: 'finished' } },
  }

  const basics: QuestionSpec[] = [
    {
      questionId: 'groupName',
      validations: [{ type: 'isNotEmptyString' }, { type: 'isLength', params: [4] }],
      input: { placeholder: `${name} Name (required)`, required: true },
    },
    { questionId: 'thumbs', input: { type: 'thumbAndCover', placeholder: groupName || name } },
    {
      questionId: 'summary',
      validations: [{ type: 'isNotEmptyString' }, { type: 'isLength', params: [6] }],
      input: { type: 'textareaInput', placeholder: `${name} Description (required)`, required: true },
    },
    {
      questionId: 'shortCode',
      question: 'Signup Code',
      text: isNew
        ? text(
            'shortCode',
            'People with this code can join your group regardless of privacy settings. Carefully consider who you give this to.',
          )
        : 'Share this code with your community. Users who sign up with this code will automatically be added as a member.',
      validateOn: 'change',
      validations: [
        {
          type: 'isMinMaxLength',
          params: [MIN_CODE_LENGTH, MAX_CODE_LENGTH],
          customErrorMessage: text(
            'shortCodeMinMax',
            'The signup code must be at least 4 characters but no greater than 15 characters long.',
          ),
        },
        { type: 'matches', params: [WITHOUT_SPACES], message: HAS_SPACES },
        {
          type: 'groupCodeValidation',
          params: ['groupCode', client],
          message: text('code_taken', "This code is taken, or couldn't be checked. Please try another one."),
        },
      ],
      input: { type: 'newGroupShortCode', placeholder: `${name} Code` },
    },
  ]

  const approval: QuestionSpec = {
    questionId: 'approvalRequired',
    question: text('approval_title', 'Approval'),
    text: text(
      'approval',
      'Everyone can find the {{noun}} and ask to join. Its administrators decide who gets in. Anyone with the signup code gets in straight away.',
    ),
    input: { type: 'toggleButton', default: true },
  }
  const settings: QuestionSpec[] = [
    {
      questionId: 'groupChatroom',
      question: `Enable ${name} Chat`,
      text: text('group_chat_desc', 'If enabled, new members will be automatically added to a {{noun}} chatroom in their message threads.'),
      input: { type: 'toggleButton' },
    },
    {
      questionId: 'adminChatroom',
      question: `Enable ${name} Admin-Only Chat`,
      text: text(
        'admin_chat_desc',
        'If enabled, new admins will be automatically added to an admins-only chatroom in their message threads.',
      ),
      input: { type: 'toggleButton' },
    },
    {
      questionId: 'protectionLevel',
      question: text('privacy_settings', 'Privacy Settings'),
      text: explainVisibility(settingsText(t, false)),
      input: { type: 'tagRadio', options: [{ value: ViewPermission.Private, text: 'Private', conditionalQuestions: [approval] }] },
    },
  ]

  const sections: QuestionSpec = {
    questionId: 'groupTemplates',
    text: isNew
      ? `Now that you've successfully created your ${name.toLowerCase()}, choose which sections to enable, configure their settings, and add some content.`
      : 'Toggle which sections to enable, configure settings, and add content.',
    input: { type: 'groupTemplateChapters' },
  }
  const tellUs = `Tell us about your ${name.toLowerCase()}.`

  return {
    formPanels: ['step-1-panel', 'step-2a-panel', 'step-3-panel', 'step-5-panel', 'step-6-panel'].map((panelId, index) => ({
      panelId,
      index,
    })),
    questionPanels: [
      {
        panelId: 'step-1-panel',
        checklistId: 'step-1-panel',
        panelHeader: `${mode} ${name}`,
        panelText: basicInfo,
        panelStepCount: 1 / 2,
        button: next,
        action: { default: { action: 'GOTO', target: 'step-2a-panel' } },
        questionSets: [{ questionSetId: 'basics' }],
      },
      {
        panelId: 'step-2a-panel',
        panelHeader: `${mode} ${name}`,
        panelText: basicInfo,
        panelStepCount: 1,
        button: next,
        backButton: {},
        action: {
          default: hasSections
            ? { action: 'SUBMIT-GOTO', target: 'step-3-panel', options: { setResponseStoreKey: 'group' } }
            : { action: 'SUBMIT', target: 'finished' },
        },
        questionSets: [{ questionSetId: 'settings' }],
      },
      {
        panelId: 'step-3-panel',
        checklistId: 'step-3-panel',
        panelHeader: `${name} Sections`,
        panelText: 'Setting & Content',
        panelStepCount: hasSurveys ? 1 / 3 : 1 / 2,
        button: next,
        // The group exists now, so there is no way back.
        backButton: { disabled: true },
        action: { default: { action: 'GOTO', target: 'step-5-panel' } },
        questionSets: [{ questionSetId: 'sections' }],
      },
      {
        panelId: 'step-5-panel',
        checklistId: 'step-5-panel',
        panelHeader: `${name} Info`,
        panelStepCount: hasSurveys ? 2 / 3 : 1,
        backButton: {},
        ...(hasSurveys ? { button: next, action: { default: { action: 'GOTO', target: 'step-6-panel' } } } : finish),
        questionSets: [{ questionSetId: 'info' }],
      },
      {
        panelId: 'step-6-panel',
        checklistId: 'step-6-panel',
        panelHeader: `${name} Info`,
        panelStepCount: 1,
        backButton: {},
        ...finish,
        questionSets: [{ questionSetId: 'survey' }],
      },
    ],
    questionSets: [
      { questionSetId: 'basics', questions: basics },
      { questionSetId: 'settings', questions: settings },
      { questionSetId: 'sections', questions: [sections] },
      { questionSetId: 'info', questions: [{ questionId: 'groupDynamicCards', text: tellUs, input: { type: 'groupTemplateCards' } }] },
      { questionSetId: 'survey', questions: [{ questionId: 'groupParentSurvey', text: tellUs, input: { type: 'answerCustomSurvey' } }] },
    ],
  }
}
