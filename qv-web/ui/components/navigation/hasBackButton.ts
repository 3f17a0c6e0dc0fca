const HOME_PATHS = ['/u', '/u/']

const NO_BACK_BUTTON_PATHS = [
  '/dashboard',
  '/login',
  '/signup',
  '/join',
  '/signup-group',
  '/add-group',
  '/bigscreen',
  '/fs',
  '/admin',
  '/home',
  '/connections',
  '/discover',
  '/newsfeed',
  '/verify-email',
]

/** Main pages can be reached from everywhere and have no back button. */
export const hasBackButton = (path: string) => !HOME_PATHS.includes(path) && !NO_BACK_BUTTON_PATHS.some((part) => path.includes(part))
