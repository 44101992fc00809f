/*
 * Lists, shows and changes a company's approval templates. What a company can change is stored
 * with the template, while the group, the icon and the form are looked up in a fixed table by the
 * template's kind, so a new kind needs an entry there. A new company is given its first templates
 * through a hook. Routes that take an id fetch the template through ownTemplate before they use or
 * change it.
 */
import type {
  ApprovalTemplate,
  ApprovalTemplateGroup,
  TemplateField,
} from '../../src/store/records/approvals'
import { ApprovalKind } from '../../src/utils/approval-codes'
import type { Api } from '../frame/api'
import * as read from '../frame/read'
import { addFirstTemplates } from '../model/approval-processes'
import { AskAgain, ownTemplate, templates } from '../model/approvals'
import { colleague } from '../model/organisation'

const ENABLED = 1
const DISABLED = 2

/**
 * Takes the type first so that the result can be handed to map. It reads only the field's name, so
 * the index that map adds is ignored. The value is empty because a template describes a form
 * without filling it.
 */
const fieldOfType =
  (type: number) =>
  (field: string): TemplateField => ({ field, type, value: [] })
const line = fieldOfType(1)
const files = fieldOfType(3)
const onOff = fieldOfType(4)
const longText = fieldOfType(5)

/** Where a template stands, its icon, and what its form asks for; companies can change none of these. */
const looks: Record<ApprovalKind, { group: string; tile: string; form: TemplateField[][] }> = {
  [ApprovalKind.contract]: {
    group: '业务',
    tile: 'contract',
    form: [
      [...['客户名称', '合同类型', '合同金额', '签约人', '签约时间'].map(line), files('合同附件')],
      [onOff('开启首笔收款'), line('定金/首笔回款'), line('付款方式')],
      [longText('备注')],
    ],
  },
  [ApprovalKind.collection]: {
    group: '财务',
    tile: 'money_back',
    form: [
      ['客户名称', '合同编号', '回款金额', '付款方式', '付款时间'].map(line),
      [longText('备注'), files('附件')],
    ],
  },
  [ApprovalKind.claim]: {
    group: '财务',
    tile: 'examine',
    form: [
      ['发生时间', '客户名称'].map(line),
      [line('费用总金额'), line('费用用途'), longText('费用说明'), files('附件')],
    ],
  },
}

const templateFields = {
  id: read.id(),
  name: read.text(20).called('模板名称').required('请输入模板名称'),
  desc: read.text(200).called('模板说明'),
  auto: read.oneOf(Object.values(AskAgain)),
  unusual: read.id().or(0),
}

export default (api: Api): void => {
  // Runs when a company is created, so that its members find templates to apply with from the
  // beginning.
  api.onNewCompany(({ db, company }) => addFirstTemplates(db, company))

  // Everybody's lists are filtered by these.
  api.get(
    '/manage/approve/template/getList',
    'any member',
    {},
    (_, { db, company }): ApprovalTemplateGroup[] => {
      const all = templates(db).list({ company_id: company.id })
      // A Set keeps the order of first appearance, so the groups follow the order of the
      // templates. A group without a template isn't listed.
      return [...new Set(all.map(({ kind }) => looks[kind].group))].map(group => ({
        name: group,
        list: all.filter(({ kind }) => looks[kind].group === group).map(({ id, name }) => ({ id, name })),
      }))
    },
  )

  api.get(
    '/manage/approve/template/detail',
    'examine_setting',
    { id: read.id() },
    ({ id }, call): ApprovalTemplate => {
      // Disabled templates are shown too, as this is where their state is read.
      const { kind, name, desc, enabled, ask_again, stand_in_id } = ownTemplate(call, id)
      return {
        id,
        type: kind,
        name,
        desc,
        icon_path: call.link(`tiles/${looks[kind].tile}.svg`),
        status: enabled ? ENABLED : DISABLED,
        status_name: enabled ? '已启用' : '已停用',
        auto: ask_again,
        unusual: stand_in_id,
        arr_list: looks[kind].form,
      }
    },
  )

  const statusFields = { id: read.id(), status: read.oneOf([ENABLED, DISABLED]) }
  api.post(
    '/manage/approve/template/updateStatus',
    'examine_setting',
    statusFields,
    ({ id, status }, call) => {
      // The id is taken from the template that ownTemplate returns, so the lookup can't be passed
      // over.
      templates(call.db).update(ownTemplate(call, id).id, { enabled: status === ENABLED })
    },
  )

  api.post(
    '/manage/approve/template/addOrUpdate',
    'examine_setting',
    templateFields,
    ({ id, name, desc, auto, unusual }, call) => {
      const template = ownTemplate(call, id)
      // The editor sends the stand-in back as it got him, also when he has left since.
      if (unusual && unusual !== template.stand_in_id) colleague(call.db, call.company.id, unusual)
      // Kind and enabled aren't written here; the state has its own route.
      templates(call.db).update(id, { name, desc, ask_again: auto, stand_in_id: unusual })
    },
  )
}
