import { refuse, type Api } from '../frame/api'
import { num } from '../frame/params'
import { companies, companyRecord } from '../organisation'

export default (api: Api): void => {
  api.get('/account/company/index/details', ({ id }, { db, company, link }) => {
    const found = id ? companies(db).get(num(id)) : company
    if (!found || found.closed) throw refuse('企业不存在')
    return companyRecord(db, found, link)
  })
}
