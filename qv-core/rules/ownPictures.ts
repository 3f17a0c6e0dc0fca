/** Hosts of the image services that this platform uses. */
export const FILE_CDN_HOST = 'cdn.filestackcontent.com'
export const IMAGE_SEARCH_CDN_HOST = 'images.unsplash.com'

/** Whether a picture is hosted by the community or its services. Any other host would learn who views it, and when. */
export const isOwnPicture = (address: string) =>
  /^\/(files|images)\//.test(address) || [FILE_CDN_HOST, IMAGE_SEARCH_CDN_HOST].some((host) => address.startsWith(`https://${host}/`))
