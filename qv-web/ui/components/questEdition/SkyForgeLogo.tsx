import '@fontsource/mouse-memoirs/400.css'
import './SkyForgeLogo.css'

export const SkyForgeLogo = () => <p className="sky-forge-logo">Sky Forge</p>
