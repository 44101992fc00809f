/*
 * Input fields for three point amounts, whole numbers that default to 0.
 */
import * as read from '../../frame/read'

const points = () => read.whole(0, 99_999).called('积分').or(0)

export const rolePointFields = {
  founder_integral: points(),
  follower_integral: points(),
  collaborator_integral: points(),
}
