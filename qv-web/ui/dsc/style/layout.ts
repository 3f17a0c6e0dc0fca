/** These functions read the current width of the window. Components that use them aren't rendered again when it changes. */
export const isMobileLayout = () => window.innerWidth < 991
export const isPhoneLayout = () => window.innerWidth < 480
