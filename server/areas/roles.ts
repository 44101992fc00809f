import type { Api } from '../frame/api'
import { permissionTree } from '../permissions'

export default (api: Api): void => {
  api.get('/account/user/role/getPermissionsList', (_, { link }) => permissionTree(link))
}
