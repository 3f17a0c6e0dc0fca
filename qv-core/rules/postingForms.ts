import type { ContentCardInput, CustomFieldType, CustomSignupFieldInput } from 'qv-core/graphql/generated/schemaTypes'
import { INDUSTRIES } from './industries'

// The default forms for job and volunteer postings, and for applications to them.

type Question = [id: string, type: CustomFieldType, prompt: string, placeholder?: string, customText?: string, options?: string[]]

/** Makes the fields of a form. The questions of each block are numbered separately. */
const fields = (...blocks: Question[][]): CustomSignupFieldInput[] =>
  blocks.flatMap((block) =>
    block.map(([id, type, prompt, placeholder, customText = '', options = []], index) => ({
      id,
      index,
      type,
      prompt,
      ...(placeholder !== undefined && { placeholder }),
      customText,
      options,
      selectMultiple: false,
      defaultComparator: 'MULTI_AND_POS' as const,
      siblingId: null,
    })),
  )

const groups = (named: Record<string, string[]>) =>
  Object.entries(named).map(([groupName, fieldIds], index) => ({ groupName, index, fieldIds }))

const WEBSITE = 'www.example.org'
const LOCATION_KINDS = ['Remote', 'In-person', 'Varies']

const education: Question = [
  'jobEducation',
  'dropdown',
  'Education Level',
  undefined,
  'Education Level',
  ['Any', 'Associate Degree', "Bachelor's Degree", 'Postgraduate Degree', "Master's Degree", 'Doctorate Degree'],
]
const experience: Question = [
  'jobExperience',
  'dropdown',
  'Experience Level',
  undefined,
  'Desired Experience',
  ['No experience', '1-3 years', '3-5 years', '6 years+'],
]
const image: Question = ['postingImage', 'uploadFile', 'Upload an image for this posting', 'Posting image', '', ['image']]
const employer: Question[] = [
  ['employerName', 'shortanswer', 'Employer Name', 'Quorvane'],
  ['employerWebsite', 'shortanswer', 'Employer Website', WEBSITE],
]
const industry: Question = ['jobIndustry', 'dropdown', 'Select an industry', undefined, 'Industry', INDUSTRIES]
const positions = (kind: string): Question => [
  'numberGoals',
  'numberslider',
  `Select the number of available positions for this ${kind}`,
  undefined,
  'Number of Positions',
]

const applicant: Question[] = [
  ['applicantLocation', 'shortanswer', 'Where are you located?', 'Charleston, SC'],
  [
    'applicantMessage',
    'paragraph',
    'Introduce yourself',
    'Hey! What do you want us to know about you and why you are interested in this position? ',
  ],
]

const JOB_OVERVIEW = ['postingImage', 'jobTitle', 'employerName', 'employerWebsite', 'jobLocation', 'jobDescription']
const REQUIRED = ['jobLocationRequirement', 'jobDescription', 'jobLocation', 'employerWebsite', 'employerName', 'jobTitle']

export const JOB_POSTING_FORM = {
  fieldGroups: groups({
    'Job Overview': [...JOB_OVERVIEW, 'jobLocationRequirement', 'jobIndustry', 'jobAgreement', 'jobTerm'],
    'Credentialing & Job Requirements': ['jobExperience', 'citizenRequirement', 'securityClearance'],
    'Hours & Compensation': ['jobSalary', 'workHours', 'jobBenefit'],
    'Goals & Settings': ['numberGoals'],
  }),
  required: ['jobSalary', ...REQUIRED],
  fields: fields(
    [
      image,
      ['jobTitle', 'shortanswer', 'Title of Position', 'President of the United States'],
      ...employer,
      ['jobLocation', 'shortanswer', 'Job Location', 'New York, NY'],
      [
        'jobDescription',
        'paragraph',
        'Provide a short description about this job',
        'E.g. job responsibilities, tasks, requirements ',
        'Description of Position',
      ],
      ['jobLocationRequirement', 'dropdown', 'Job Location Requirement', undefined, '', LOCATION_KINDS],
      industry,
      [
        'jobAgreement',
        'dropdown',
        'Select Job Agreement Type',
        undefined,
        'Agreement Type',
        ['Apprenticeship', 'Contract-To-Hire', 'Employee', 'Internship', 'Student'],
      ],
      [
        'jobTerm',
        'dropdown',
        'Select Job Schedule',
        undefined,
        'Schedule Type',
        ['Full-Time', 'Part-Time', 'Flextime', 'Hourly', 'Shared-Time'],
      ],
    ],
    [
      education,
      experience,
      ['citizenRequirement', 'dropdown', 'Citizenship required', undefined, '', ['Required', 'Not Required']],
      ['securityClearance', 'dropdown', 'Security Clearance Required', undefined, 'Security Clearance', ['Required', 'Not Required']],
    ],
    [
      ['jobSalary', 'shortanswer', 'Base Salary', '15$/hr'],
      ['workHours', 'shortanswer', 'Work Hours', '40 hours/week', 'Typical Hours'],
      ['jobBenefit', 'paragraph', 'Incentive Compensation', 'Free donuts', 'Additional Benefits'],
    ],
    [positions('position')],
  ),
}

export const VOLUNTEER_POSTING_FORM = {
  fieldGroups: groups({
    'Volunteer Overview': [...JOB_OVERVIEW, 'jobLocationRequirement', 'jobIndustry'],
    'Credentialing & Requirements': ['jobExperience', 'jobEducation'],
    'Goals & Settings': ['numberGoals'],
  }),
  required: REQUIRED,
  fields: fields(
    [
      image,
      ['jobTitle', 'shortanswer', 'Title of Position', 'Community Volunteer'],
      ...employer,
      ['jobLocation', 'shortanswer', 'Volunteer Location', 'New York, NY', 'Volunteer Location'],
      [
        'jobDescription',
        'paragraph',
        'Description of this volunteer role',
        'E.g. Responsibilities, tasks, requirements ',
        'Description of Position',
      ],
      ['jobLocationRequirement', 'dropdown', 'Location Requirement', undefined, '', LOCATION_KINDS],
      industry,
    ],
    [education, experience],
    [positions('role')],
  ),
}

export const JOB_APPLICATION_FORM = {
  fieldGroups: [],
  required: ['applicantResume', 'applicantMessage', 'applicantLocation'],
  fields: fields([...applicant, ['applicantResume', 'uploadFile', 'Upload your resume or CV', 'Quorvane', '', ['document']]]),
}

export const VOLUNTEER_APPLICATION_FORM = {
  fieldGroups: [],
  required: ['applicantMessage', 'applicantLocation'],
  fields: fields(applicant),
}

const formCard = (url: string, postingForm: typeof JOB_POSTING_FORM, applicationForm: typeof JOB_APPLICATION_FORM): ContentCardInput => ({
  url,
  type: 'formspec',
  body: '',
  formSpecificationSettings: { type: 'POSTING', postingForm, applicationForm },
})

/** The cards that store these forms. */
export const POSTING_FORM_CARDS = [
  formCard('job-posting-formspec', JOB_POSTING_FORM, JOB_APPLICATION_FORM),
  formCard('volunteer-posting-formspec', VOLUNTEER_POSTING_FORM, VOLUNTEER_APPLICATION_FORM),
]
