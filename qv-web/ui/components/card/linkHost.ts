const HOST = /^(?:[\w.~%!$&'()*+,;=-]+@)?(?:[\w.~%-]+|\[[\w.~%!$&'()*+,;=:-]+\])/

/** The host of a URL, as shown below a link. A user name before the host is included, so that it can't be used to fake another site. */
export const extractLinkHost = (url: string | null | undefined): string | undefined =>
  HOST.exec((url ?? '').replace('http://', '').replace('https://', ''))?.[0]
