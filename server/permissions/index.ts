// All resolvers use these functions. Permissions are decided nowhere else.

export * from './admission'
export * from './blocking'
export * from './cards'
export * from './comments'
export * from './conversations'
export * from './fieldVisibility'
export * from './groups'
export * from './people'
export * from './removal'
export * from './viewer'
export * from './visiblePeople'
