// Who may see and do what. Every resolver asks here; nothing else in the server decides it.

export * from './cards'
export * from './comments'
export * from './conversations'
export * from './groups'
export * from './listed'
export * from './parted'
export * from './people'
export * from './readers'
export * from './viewer'
