export const GROW_GROUP_WORKFLOW_ID = 'grow-group'

const STEPS = [
  { name: 'Basics', id: 'step-1-panel', complete: true },
  { name: 'Settings', id: 'step-2a-panel', complete: true },
  { name: 'Sections', id: 'step-3-panel', complete: false },
  { name: 'Info', id: 'step-5-panel', complete: false },
  { name: 'Survey', id: 'step-6-panel', complete: false },
]

/** The checklist of a new group. `noun` is the name of its template. */
export const fullGroupChecklist = (noun = 'Group') =>
  STEPS.map(({ name, id, complete }, index) => ({ item: `${noun} ${name}`, id, index: index + 1, to: id, complete }))

export const basicGroupChecklist = (noun?: string) => fullGroupChecklist(noun).slice(0, 2)
