/*
 * Registers the calls through which a member submits an approval run, reads it, decides or revokes
 * it, urges it and remarks on it. The field records shape the input first; each handler then looks
 * up the template or run on behalf of the caller, checks the people named, and leaves the change
 * itself to the model functions. The checks come before the writes, so that a refused colleague
 * stops the call before a run is started, decided or remarked on.
 */
import type { ApprovalRunDetail } from '../../src/store/records/approvals'
import { RunUpdate } from '../../src/utils/approval-codes'
import type { Api } from '../frame/api'
import * as read from '../frame/read'
import { runDetail } from '../model/approval-replies'
import {
  addRemark,
  decideRun,
  markCopyRead,
  mention,
  permittedRun,
  revokeRun,
  runOfCompany,
  startRun,
  urgeRun,
} from '../model/approval-runs'
import { subjects } from '../model/approval-subjects'
import { ownTemplate } from '../model/approvals'
import { checkColleagues } from '../model/organisation'

// These calls ask for no right to approvals: contracts and collections are submitted and followed from their own
// pages too. What counts is the user's part in the run, or his right to its record.

const runId = { id: read.id() }

/**
 * Each person comes out once, in order of first mention: entries for 7, 9 and 7 give [7, 9].
 */
const mentions = read
  .list(read.record({ to_user_id: read.id() }), 100)
  .map(people => [...new Set(people.map(({ to_user_id }) => to_user_id))])

const applicationFields = {
  flow_id: read.id().required('请选择审批流程'),
  approve_id: read.id().required('请先保存要提交的单据'),
  to_user_data: read.list(read.record({ id: read.id(), user_id: read.id() }), 1000),
}

/**
 * Opinion, files and mentions are read whatever the status, but the handler uses them only when it
 * decides the run.
 */
const updateFields = {
  ...runId,
  update_status: read.oneOf(Object.values(RunUpdate)),
  content: read.text(500).called('审批意见'),
  file_path: read.list(read.record({ name: read.text(255), value: read.storedPath().required() }), 9),
  to_user_data: mentions,
}

const remarkFields = {
  ...runId,
  msg: read.text(500).called('备注').required('请输入内容'),
  to_user_data: mentions,
}

export default (api: Api): void => {
  api.post(
    '/manage/approve/run/add',
    'any member',
    applicationFields,
    ({ flow_id, approve_id, to_user_data }, call) => {
      const template = ownTemplate(call, flow_id)
      // The template's kind selects the subject that judges the applicant, so the template has to
      // be found first.
      subjects[template.kind].checkApplicant(call, approve_id)
      const addedCopies = to_user_data.map(({ id, user_id }) => ({ node_id: id, user_id }))
      checkColleagues(
        call,
        addedCopies.map(({ user_id }) => user_id),
      )
      startRun(call, { template, record_id: approve_id, applicant: call.member, addedCopies })
    },
  )

  api.get('/manage/approve/run/detail', 'any member', runId, ({ id }, call): ApprovalRunDetail =>
    runDetail(call, permittedRun(call, id)),
  )

  api.post('/manage/approve/run/updateStatus', 'any member', updateFields, (input, call) => {
    const run = runOfCompany(call, input.id)
    if (input.update_status === RunUpdate.markRead) return markCopyRead(call, run)
    if (input.update_status === RunUpdate.revoke) return revokeRun(call, run)
    checkColleagues(call, input.to_user_data)
    // Reading and revoking have returned by now, so any status left other than pass is recorded as
    // not agreed.
    decideRun(call, run, {
      agreed: input.update_status === RunUpdate.pass,
      opinion: input.content,
      files: input.file_path.map(({ name, value }) => ({ name, path: value })),
    })
    // Comes last: if the decision throws, nobody is notified of it.
    mention(call, run, input.to_user_data, input.content)
  })

  const batchFields = {
    ids: read.ids(500).required('请选择审批'),
    update_status: read.oneOf([RunUpdate.pass]),
  }
  // The field admits no status but pass, which is why the handler ignores it and agrees to each
  // run in turn, without opinion or files.
  api.post('/manage/approve/run/updateStatusMulti', 'any member', batchFields, ({ ids }, call) => {
    for (const id of ids) decideRun(call, runOfCompany(call, id), { agreed: true, opinion: '', files: [] })
  })

  api.post('/manage/approve/run/updateReminder', 'any member', runId, ({ id }, call) =>
    urgeRun(call, permittedRun(call, id)),
  )

  api.post('/manage/approve/run/addRemark', 'any member', remarkFields, ({ id, msg, to_user_data }, call) => {
    const run = permittedRun(call, id)
    checkColleagues(call, to_user_data)
    addRemark(call, run, msg, to_user_data)
  })
}
