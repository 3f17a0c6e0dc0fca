/** Tags on the sections of a group template. They determine how a section is handled when a group is created from the template. */
export const REQUIRED_SECTION = 'Template-Required'
export const SECTION_WITHOUT_PROMPT = 'Template-No-Prompt'

export const isTemplateTag = (label: string) => label === REQUIRED_SECTION || label === SECTION_WITHOUT_PROMPT
