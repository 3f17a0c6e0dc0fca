// Who may see and do what. Every resolver asks here; nothing else in the server decides it.

export * from './blocking'
export * from './cards'
export * from './comments'
export * from './conversations'
export * from './fieldVisibility'
export * from './groups'
export * from './people'
export * from './viewer'
export * from './visiblePeople'
