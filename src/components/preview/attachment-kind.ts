const pictures = /(gif|jpeg|png|jpg|bmp|ico|tif|pcx|raw|tga|tiff|pjp|jfif|svg)$/i
const videos = /(mp4|rmvb|flv|mpeg|avi)$/i

/** How an attachment is shown, by the ending of its address; what is unknown is a document. */
export function attachmentKind(url: string): 'img' | 'video' | 'file' {
  if (pictures.test(url)) return 'img'
  return videos.test(url) ? 'video' : 'file'
}
