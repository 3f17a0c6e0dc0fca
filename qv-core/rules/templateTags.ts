/** Tags that tell how a section of a group template is treated when a group is founded. They have no meaning on other cards. */
export const REQUIRED_SECTION = 'Template-Required'
export const SECTION_WITHOUT_PROMPT = 'Template-No-Prompt'

export const isTemplateTag = (label: string) => label === REQUIRED_SECTION || label === SECTION_WITHOUT_PROMPT
