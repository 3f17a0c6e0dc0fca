import { isWebUrl } from 'qv-core/config/urls'

/** Submits the form natively. Works even if a field named "submit" or "action" shadows the form's own members. */
export function postForm(form: HTMLFormElement, url?: string) {
  if (url) form.setAttribute('action', url)
  const target = new URL(form.getAttribute('action') ?? '', document.baseURI).href
  if (isWebUrl(target)) HTMLFormElement.prototype.submit.call(form)
}
