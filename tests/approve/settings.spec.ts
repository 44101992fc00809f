/*
 * Checks the settings of approval templates: switching them on and off, and the editor in which
 * the nodes of a process are added, moved, changed and saved. Edits pass through two stages, since
 * a node's page hands its values to the editor and the editor's own 保存 sends them to the server;
 * many tests leave one stage without saving and look at what the other still shows. The rest deal
 * with timing, such as late replies, quick double taps, a reload, or a colleague's change made
 * meanwhile.
 */
import type { Page } from '@playwright/test'
import type { ApprovalProcessNode } from '../../src/store/records/approvals'
import {
  button,
  call,
  expect,
  holdBack,
  isAt,
  leaveAndReturn,
  owner,
  pickColleagues,
  postsTo,
  registerCompany,
  row,
  salesman,
  signedIn,
  test,
  toast,
  top,
} from '../app'
import { addStep, pages, saveAndReturn, steps } from './approve'
import { dragOnto } from '../touch'

// Each test that saves has a template of its own.
const [contracts, collections, claims] = [3, 4, 5]
const details = (id: number) => `${pages}/template-details?id=${id}`
const editor = (id: number) => `${pages}/approve-process?id=${id}`

/**
 * The label may start with a star and a blank, and the names chosen may follow it, so just its
 * beginning is matched.
 */
const members = (page: Page) => button(page, /^\*? ?成员/)

/**
 * The choice is matched as a whole text, because a plain string would also find longer entries
 * that contain it. 确定 is tapped after the entry is marked as selected: the wheel is still turning
 * until then, and an earlier tap could take the old value.
 */
async function turnWheel(page: Page, label: string, choice: string): Promise<void> {
  await row(page, label).last().tap()
  const sheet = top(page).locator('.c-sheet:visible')
  const item = sheet.locator('.van-picker-column__item', { hasText: new RegExp(`^${choice}$`) })
  await item.click()
  await expect(item).toHaveClass(/--selected/)
  await sheet.getByRole('button', { name: '确定' }).tap()
  await expect(sheet).toHaveCount(0)
}

test('a template is switched off once, however often the button is tapped, and on again', async ({
  page,
  signIn,
}) => {
  await signIn(owner, details(collections))
  const sent = postsTo(page, 'template/updateStatus')
  await button(page, '停用').tap()
  await expect(toast(page)).toHaveText('停用成功')
  await expect(top(page).locator('.c-status')).toHaveText('已停用')
  // dispatchEvent skips Playwright's wait for an enabled button, so this click arrives right on
  // the heels of the switch-off. The two requests listed below show that it sent nothing; the
  // proper tap after it sends the second.
  await button(page, '启用').dispatchEvent('click')
  await expect(button(page, '启用')).toBeEnabled()
  await button(page, '启用').tap()
  await expect(toast(page)).toHaveText('启用成功')
  expect(sent).toEqual([
    { id: collections, status: 2 },
    { id: collections, status: 1 },
  ])
})

test('only the form of claims does without a customer', async ({ page, signIn }) => {
  await signIn(owner, details(contracts))
  await expect(row(page, '客户名称').locator('.required')).toHaveCount(1)
  await signIn(owner, details(claims))
  await expect(row(page, '费用总金额').locator('.required')).toHaveCount(1)
  await expect(row(page, '客户名称').locator('.required')).toHaveCount(0)
})

test('nothing can be edited or saved before this very template and its process have loaded', async ({
  page,
  signIn,
}) => {
  // Loads the three-step process of claims first, so that the app holds data of another template.
  // None of it may appear when the template of collections is opened next.
  await signIn(owner, `${pages}/set-approve`)
  await button(page, '报销').tap()
  await button(page, '设置流程').tap()
  await expect(steps(page)).toHaveCount(3)
  await page.goBack()
  await isAt(page, `${pages}/template-details`)
  await page.goBack()

  const release = await holdBack(page, /template\/detail\?id=4/)
  await button(page, '回款').tap()
  await isAt(page, `${pages}/template-details`)
  await expect(button(page, '设置流程')).toHaveCount(0)
  release()

  // A process that failed to load must not look like an empty one that can be saved, as saving it
  // would wipe out the real nodes.
  await page.route(/process\/getList/, route => route.abort())
  await button(page, '设置流程').tap()
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(steps(page)).toHaveCount(0)
  await expect(button(page, '保存')).toHaveCount(0)
  await page.unroute(/process\/getList/)
  await button(page, '重新加载').tap()
  await expect(steps(page)).toHaveText(['指定成员：周六'])
})

test('a refused save keeps the editor and its edits; a saved order and rule are there at the next opening', async ({
  page,
  signIn,
}) => {
  test.slow()
  await signIn(owner, details(contracts))
  await button(page, '设置流程').tap()
  await addStep(page, 0, '添加审批人')
  await turnWheel(page, '重复审批', '每个节点都需要审批')

  const rows = top(page).locator('.c-drag-list li')
  // The order is changed on a page of its own, which is reached from the menu of a node and stays
  // open after the drag.
  async function dragFirstToEnd(): Promise<void> {
    await button(page, '更多').first().tap()
    await button(page, '调整顺序').tap()
    await dragOnto(rows.first(), rows.last())
  }
  await dragFirstToEnd()
  // Leaving without 保存 discards the new order; the same drag is then repeated and saved.
  await page.goBack()
  await expect(steps(page)).toHaveText(['请选择审批人', /王一/, /钱四/])
  await dragFirstToEnd()
  await saveAndReturn(page, 'approve-process')
  const reordered = [/王一/, /钱四.*申请人自选/, '请选择审批人']
  await expect(steps(page)).toHaveText(reordered)

  // Saving involves two requests, one for the template and one for the process. Each is refused
  // once, in its own round, and times: 1 lets the next attempt through to the server.
  for (const path of ['template/addOrUpdate', 'process/addOrUpdate']) {
    await page.route(`**/${path}`, route => route.fulfill({ json: { code: 5, msg: path, data: null } }), {
      times: 1,
    })
    // Both rounds wait for the reply about the process, so it is sent even when the template was
    // refused. Checking the button before that could miss a late change to the editor.
    const lastReply = page.waitForResponse(/process\/addOrUpdate/)
    await button(page, '保存').tap()
    await lastReply
    await expect(button(page, '保存')).toBeEnabled()
    await expect(steps(page)).toHaveText(reordered)
  }

  const sent = postsTo(page, 'process/addOrUpdate')
  await button(page, '保存').dblclick()
  await isAt(page, `${pages}/template-details`)
  // A single entry shows that the double click saved once. Nodes 32 and 33 now come before the new
  // approver, whose process_type is empty because nobody was chosen, and the nodes of type 1 and 4
  // keep the two ends.
  expect(sent).toMatchObject([
    { flow_id: contracts, data: [{ type: 1 }, { id: 32 }, { id: 33 }, { process_type: '' }, { type: 4 }] },
  ])
  await button(page, '设置流程').tap()
  await expect(steps(page)).toHaveText(reordered)
  await expect(row(page, '重复审批')).toContainText('每个节点都需要审批')
})

test('every kind of approver is saved and opens again as it was set', async ({ page, signIn }) => {
  test.slow()
  await signIn(owner, details(claims))
  await button(page, '设置流程').tap()

  await steps(page).first().tap()
  await members(page).tap()
  await pickColleagues(page, '李二')
  // A second approver in the node brings up the question of how several people sign, with 或签 as
  // its first answer.
  await expect(row(page, '多人审批方式')).toContainText('或签')
  await turnWheel(page, '多人审批方式', '会签')
  await expect(top(page).getByText('须得所有成员同意')).toBeVisible()
  await saveAndReturn(page, 'approve-process')

  await steps(page).nth(1).tap()
  await turnWheel(page, '审批人类型', '申请人自选')
  await turnWheel(page, '可选范围', '指定范围')
  // A limited range without members is refused, so the member has to be picked before this node
  // can be saved.
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('请选择成员')
  await members(page).tap()
  await pickColleagues(page, '赵三')
  await turnWheel(page, '选人方式', '多选')
  await saveAndReturn(page, 'approve-process')
  await steps(page).nth(1).tap()
  await expect(members(page)).toHaveText('成员赵三')
  await page.goBack()

  // Positions count the nodes in front of the new one: 2 puts it behind both approvers and before
  // the copy, and 3 below puts the next one behind it.
  await addStep(page, 2, '添加审批人')
  await button(page, '请选择审批人').tap()
  await turnWheel(page, '审批人类型', '指定部门负责人')
  await turnWheel(page, '直接部门负责人', '第二级部门负责人')
  await top(page).getByRole('switch').tap()
  await saveAndReturn(page, 'approve-process')

  await addStep(page, 3, '添加审批人')
  await button(page, '请选择审批人').tap()
  await turnWheel(page, '审批人类型', '连续多级部门负责人')
  await turnWheel(page, '直接部门负责人', '第三级部门负责人')
  await turnWheel(page, '选择顺序', '从上至下')
  await saveAndReturn(page, 'approve-process')

  // Up to here the nodes live in the editor. This save sends them off, and opening the editor
  // again shows what came back from the server.
  await saveAndReturn(page, 'template-details')
  await button(page, '设置流程').tap()
  await expect(steps(page)).toHaveText([
    '指定成员：李二、王一',
    '申请人自选：指定范围、多选、或签',
    '指定部门负责人：第二级部门负责人',
    '从 直接部门负责人 审批到 第三级部门负责人 从上至下',
    '钱四',
  ])
  await steps(page).first().tap()
  await expect(row(page, '多人审批方式')).toContainText('会签')
  await page.goBack()
  await steps(page).nth(2).tap()
  await expect(top(page).getByRole('switch')).toBeChecked()
})

test('a node takes only people who were confirmed for it, and only with 保存', async ({ page, signIn }) => {
  await signIn(owner, editor(collections))
  await steps(page).first().tap()
  await members(page).tap()
  await pickColleagues(page, '李二')
  // Opens the picker again and leaves it without confirming; the two people confirmed before must
  // remain. Going back from the node's page without 保存 then drops 李二 as well.
  await members(page).tap()
  await isAt(page, '/sub-packages/my/pages/select-contacts')
  await page.goBack()
  await expect(members(page)).toContainText('周六,李二')
  await page.goBack()
  await expect(steps(page)).toHaveText(['指定成员：周六'])

  await addStep(page, 1, '添加抄送人')
  await button(page, '请选择抄送人').tap()
  await isAt(page, `${pages}/cc-person-set`)
  await leaveAndReturn(page)
  await button(page, '保存').tap()
  await expect(toast(page)).toHaveText('抄送人不能为空')
})

test('two quick taps on 删除 delete one node', async ({ page, signIn }) => {
  await signIn(owner, editor(collections))
  await addStep(page, 1, '添加抄送人')
  await button(page, '更多').first().tap()
  // Both clicks are made inside the page, one frame apart, which is faster than two taps sent from
  // the test. A second deletion would also take the copy node that has moved up.
  await button(page, '删除').evaluate(async (remove: HTMLElement) => {
    remove.click()
    await new Promise(requestAnimationFrame)
    remove.click()
  })
  await expect(steps(page)).toHaveText(['请选择抄送人'])
})

test('the editor keeps its edits when a submission loads another process, however late', async ({
  page,
  signIn,
}) => {
  await signIn(owner, editor(collections))
  await addStep(page, 1, '添加抄送人')
  const release = await holdBack(page, /process\/getList/)
  const asked = page.waitForRequest(/process\/getList/)
  // Just the part after # changes, so the app keeps running with the unsaved edits in memory. The
  // submission page asks for the process of claims while the editor holds that of collections.
  await page.goto(`/#/sub-packages/contract/pages/contract/submit-audit?flowId=${claims}&approveId=71`)
  await asked
  await page.goBack()
  await isAt(page, `${pages}/approve-process`)
  // Waits for the complete reply, which now reaches an app that is back in the editor. The three
  // nodes below show that it replaced nothing.
  const answered = page.waitForEvent('requestfinished', request => request.url().includes('process/getList'))
  release()
  await answered
  await addStep(page, 0, '添加审批人')
  await expect(steps(page)).toHaveText(['请选择审批人', '指定成员：周六', '请选择抄送人'])
})

test('after a reload a node page gives way to the editor, which loads anew', async ({ page, signIn }) => {
  await signIn(owner, editor(collections))
  await steps(page).first().tap()
  await isAt(page, `${pages}/approver-set`)
  // The reload loses the unsaved state that a node's page works on, so the editor has to appear in
  // its place.
  await page.reload()
  await expect(steps(page)).toHaveText(['指定成员：周六'])
})

test('a salesman has no way to the settings, and gets no editor by its address', async ({ page, signIn }) => {
  await signIn(salesman, `${pages}/new-approve`)
  // Awaits a part of the loaded page first; 设置 would also be missing from a blank one.
  await expect(top(page).getByText('已提交')).toBeVisible()
  await expect(top(page).getByText('设置')).toHaveCount(0)
  await signIn(salesman, editor(claims))
  await expect(top(page).getByText('没有取到审批流程')).toBeVisible()
  await expect(button(page, '保存')).toHaveCount(0)
})

test('a company that has just registered adds a copy recipient, and applicants may still add theirs', async ({
  page,
  server,
  signIn,
}) => {
  await registerCompany(server, '13900007104')
  await signIn('13900007104', `${pages}/set-approve`)
  await button(page, '报销').tap()
  await button(page, '设置流程').tap()
  await button(page, /请选择抄送人/).tap()
  await row(page, '可抄送范围').tap()
  // A tap needs exactly one match, and a new company has just its owner to choose from.
  await top(page).locator('.c-person-row').tap()
  await button(page, /^确定/).tap()
  await isAt(page, `${pages}/cc-person-set`)
  await saveAndReturn(page, 'approve-process')
  await saveAndReturn(page, 'template-details')
  await button(page, '设置流程').tap()
  // The last node must start with something other than the placeholder, that is, with the chosen
  // person, and end with the applicant's own choice.
  await expect(steps(page).last()).toHaveText(/^(?!请选择).+申请人自选$/)
})

test('a saved rule leaves alone the process that a colleague has changed meanwhile', async ({
  page,
  server,
  signIn,
}) => {
  const { token } = await signedIn(server.url, owner)
  const process = () =>
    call<ApprovalProcessNode[]>(server.url, `/manage/approve/process/getList?flow_id=${collections}`, token)
  // The editor loads the process before the colleague's change below, so what it holds is out of
  // date when it saves the rule.
  await signIn(owner, editor(collections))
  await turnWheel(page, '重复审批', '每个节点都需要审批')
  // Puts user 16 into the approver nodes, those of type 2, and passes the others on as they are.
  const data = (await process()).map(node => (node.type === 2 ? { ...node, user_ids: [16] } : node))
  await call(server.url, '/manage/approve/process/addOrUpdate', token, { flow_id: collections, data })
  const changed = await process()
  const saved = page.waitForResponse(/process\/addOrUpdate/)
  await button(page, '保存').tap()
  await saved
  expect(await process()).toEqual(changed)
})

test('who opens the editor again while its save is on the way finds what was saved', async ({
  page,
  signIn,
}) => {
  await signIn(owner, details(collections))
  await button(page, '设置流程').tap()
  await addStep(page, 0, '添加审批人')
  const release = await holdBack(page, /template\/addOrUpdate/)
  const saving = page.waitForRequest(/template\/addOrUpdate/)
  await button(page, '保存').tap()
  // Leaves the editor while the template's save is held back and opens it again at once. Showing
  // the stored process now would lose sight of the new node, so it must come up with the result of
  // that save.
  await page.goBack()
  await button(page, '设置流程').tap()
  await isAt(page, `${pages}/approve-process`)
  await saving
  release()
  await expect(steps(page).first()).toHaveText('请选择审批人')
})
