/** Tags with which a group's template says how founders deal with a section. On other cards they would say nothing. */
export const REQUIRED_SECTION = 'Template-Required'
export const SECTION_WITHOUT_PROMPT = 'Template-No-Prompt'

export const isTemplateTag = (label: string) => label === REQUIRED_SECTION || label === SECTION_WITHOUT_PROMPT
