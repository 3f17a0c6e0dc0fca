/** Read when something opens, so that it keeps its layout when the window is resized. */
export const isMobileLayout = () => window.innerWidth < 991
export const isPhoneLayout = () => window.innerWidth < 480
