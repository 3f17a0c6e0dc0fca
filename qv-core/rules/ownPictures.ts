/** Hosts of the image services that this platform uses. */
export const FILE_CDN_HOST = 'cdn.filestackcontent.com'
export const IMAGE_SEARCH_CDN_HOST = 'images.unsplash.com'

/** Whether a picture is hosted by this instance or its services. Any other host would learn who views it, and when. */
export const isOwnPicture = (url: string) =>
  /^\/(files|images)\//.test(url) || [FILE_CDN_HOST, IMAGE_SEARCH_CDN_HOST].some((host) => url.startsWith(`https://${host}/`))
