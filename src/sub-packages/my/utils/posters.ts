import briefing from '../assets/posters/briefing.svg'
import customer from '../assets/posters/customer.svg'
import purchase from '../assets/posters/purchase.svg'
import staff from '../assets/posters/staff.svg'

/** The app's preview posters; the position is the poster's id. */
export const posterList = [
  { title: '客户管理', picture: customer },
  { title: '员工管理', picture: staff },
  { title: '数据简报', picture: briefing },
  { title: '采购', picture: purchase },
]
