import { getBrandedConfig } from 'qv-core/config/brandedConfig'

/** Empty until we have an account with the feedback service, so no widget is loaded. */
const DEFAULT_LOADER: string = ''

const ID = 'usersnap-script'

/** Loads the feedback widget once, either for all users or only for the deployment's testers. */
export function loadFeedbackWidget(email: string) {
  const { userSnap, userSnapTesterEmails, userSnapOverrideSrc } = getBrandedConfig()
  const source = userSnapOverrideSrc || DEFAULT_LOADER
  if (!source || !(userSnap || userSnapTesterEmails?.includes(email)) || document.getElementById(ID)) return
  const script = Object.assign(document.createElement('script'), { id: ID, async: true, src: source })
  const first = document.querySelector('script')
  if (first) first.before(script)
  else document.head.append(script)
}
