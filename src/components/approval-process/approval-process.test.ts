/*
 * Mounts the approval list on a detached element and reads each step back as its heading and its
 * times. The four steps share the same two signers, so any difference between them comes from the
 * type and status of the step.
 */
import { createApp, h } from 'vue'
import { expect, test } from 'vitest'
import ApprovalProcess from './approval-process.vue'

test('times show for those who acted, once an approver step is decided', () => {
  const signer = (user_name: string, status: number) => {
    const updated_at = `${user_name}的时间`
    return { user_name, status, updated_at, user_head_path: '', content: '', file_path: [] }
  }
  const sign_list = [signer('王一', 1), signer('李二', 0)]
  // Type 2 is headed 审批人 and type 3 抄送. Both signers carry a time, yet 李二, whose status is 0, must
  // not show his.
  const node = (type: number, status: number) => ({ type, status, status_name: '状态', sign_list })
  const host = document.createElement('div')
  const processList = [node(2, 2), node(2, 3), node(2, 4), node(3, 3)]
  createApp(() => h(ApprovalProcess, { processList })).mount(host)
  const steps = [...host.querySelectorAll('article')].map(step => [
    step.querySelector('h3')!.textContent!.replace(/\s/g, ''),
    [...step.querySelectorAll('time')].map(time => time.textContent).join(),
  ])
  expect(steps).toEqual([
    ['审批人·状态', ''],
    ['审批人·状态', '王一的时间'],
    ['审批人·状态', '王一的时间'],
    ['抄送', ''],
  ])
})
