import floor from '../../assets/sample-floor.png?no-inline'
import room from '../../assets/sample-room.png?no-inline'
import shop from '../../assets/sample-shop.png?no-inline'

const content = { text: '这里是记录的标题', images: [shop, room, floor, room, shop] }

/** The server keeps no completion records yet, so the feed shows these. */
export const samplePosts = [
  { post_id: 1, timeTask: [{ username: '林晓', address: '上海市', content }] },
  { post_id: 2, timeTask: [{ username: '许文', address: '杭州市', content }] },
  { post_id: 3, timeTask: [{ username: '高远', address: '苏州市', content }] },
]
