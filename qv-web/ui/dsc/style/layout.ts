/** Read when something opens: what is already open keeps its shape when the window's width changes. */
export const isMobileLayout = () => window.innerWidth < 991
export const isPhoneLayout = () => window.innerWidth < 480
