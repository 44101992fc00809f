/*
 * Drives the address book, the staff forms, the pickers and the workbench in a browser, and checks
 * results on the screen and, in many tests, by asking the server directly. For the latter
 * `asOwner` signs in on its own and reads persons, staff lists and departments, so that these
 * checks do not depend on what a page shows. The expectations rest on the ids, names and
 * departments of the test data. Handlers that delay, change or drop network traffic are set up
 * before the step whose requests they are meant for. Where a click starts a save, the test waits
 * for a visible or stored result before it compares records.
 */
import type { Page } from '@playwright/test'
import type { DepartmentNode, StaffDetail, StaffRecord } from '../../src/store/records/account'
import type { PageData } from '../../src/store/records/common'
import {
  call,
  expect,
  holdBack,
  isAt,
  leader,
  leaveAndReturn,
  owner,
  person,
  postsTo,
  queryAfter,
  row,
  salesman,
  search,
  signedIn,
  test,
  top,
} from '../app'

// Persons and departments of the brand: 李二 and 销售部 have the same id.
const li = 5
const zhao = 15
const qian = 16
const zhou = 18
const sales = 5
const team = 6
const service = 9

const my = '/sub-packages/my/pages'
/**
 * Neither pattern is anchored, so it matches the request whatever host comes before the path and
 * whatever query follows it.
 */
const addressBook = /user\/index\/list/
const details = /user\/index\/details/

/**
 * Only the start of the name is matched, because some pages add a count to the button, as in 确定 ·
 * 1.
 */
const confirm = (page: Page) => top(page).getByRole('button', { name: /^确定/ }).click()
const subtitle = (page: Page) => top(page).locator('.title small')

/**
 * Signs in once per call and keeps the token. The functions it returns ask the server each time
 * they are called, so a result kept from the start of a test still reads the current state at its
 * end.
 */
async function asOwner(url: string) {
  const { token } = await signedIn(url, owner)
  return {
    person: (id: number) => call<StaffDetail>(url, `/account/user/index/details?id=${id}`, token),
    // Gives the ids in the order of the server's list. A caller that takes the last one depends on
    // that order.
    staff: async (department: number) => {
      const path = `/account/user/index/list?department_id=${department}`
      return (await call<PageData<StaffRecord>>(url, path, token)).list.map(({ id }) => id)
    },
    departments: () => call<DepartmentNode[]>(url, '/account/user/department/list', token),
  }
}

/** Opens the address book as people do, so that there is a way back. */
async function openAddressBook(page: Page): Promise<void> {
  // `exact` is needed because a plain text search also matches longer labels that contain the
  // word, such as 通讯录设置.
  await top(page).getByText('通讯录', { exact: true }).click()
  await isAt(page, `${my}/address-book`)
  await expect(subtitle(page)).toHaveText('示范品牌')
}

// ----------------------------------------------------------------------------------------------- picking

test('a choice arrives at the page that asked for it, and only when it was confirmed', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(owner, `${my}/add-staff?id=${zhao}`)
  await row(page, '部门').click()
  await top(page).getByText('售后部').click()
  // Leaves the picker with 售后部 tapped but not confirmed. The row must still show 销售部; if a tap
  // wrote to the form at once, it would already have changed here.
  await page.goBack()
  await expect(row(page, '部门')).toContainText('销售部')
  await row(page, '部门').click()
  await top(page).getByText('售后部').click()
  await confirm(page)
  await expect(row(page, '部门')).toContainText('售后部')
  await row(page, '角色').click()
  await top(page).getByRole('button', { name: '兼职', exact: true }).click()
  await confirm(page)
  await isAt(page, `${my}/add-staff`)
  await top(page).getByRole('button', { name: '保存' }).click()
  // The click returns before the save is done, so the server is asked until it agrees. The whole
  // list is compared: 9 has to replace the former department, not join it.
  await expect
    .poll(async () => (await (await asOwner(server.url)).person(zhao)).department_ids)
    .toEqual([service])
})

test('a person and a department with one id are ticked apart, and stay with the briefing', async ({
  page,
  server,
  signIn,
}) => {
  // Collects the query of each briefing request. The listener is added before signing in so that
  // the requests of the first load are seen too; the check below looks at the latest one.
  const asked: string[] = []
  page.on('request', request => {
    if (request.url().includes('getDealAnalyseBrief')) asked.push(new URL(request.url()).search)
  })
  await signIn(owner)
  const names = top(page).locator('.data-briefing .names')
  await names.click()
  // The tick and the department are separate targets: the label ticks 销售部, while the button with
  // its name opens it and brings up its people.
  await top(page).getByLabel('选择销售部').click()
  await top(page)
    .getByRole('button', { name: /^销售部/ })
    .first()
    .click()
  // The department with id 5 is ticked and this person also has id 5. A selection that compared
  // ids alone would show him as ticked.
  await expect(person(page, '李二').getByRole('checkbox')).not.toBeChecked()
  await person(page, '李二').click()
  await confirm(page)
  await expect(names).toHaveText('销售部、李二')
  // With both ids 5 this looks for `user_ids=5&time_type=5&dept_ids=5`. It is a plain substring,
  // so the order of the parameters matters as well.
  await expect.poll(() => asked.at(-1)).toContain(`user_ids=${li}&time_type=5&dept_ids=${sales}`)

  // Other pages that let somebody be picked know nothing of it.
  const admins = `${my}/company/company-admin`
  // Setting the hash moves to another page without reloading the document. What the app holds in
  // memory survives, so a choice that leaked out of the briefing would show up here.
  await page.evaluate(path => (location.hash = path), admins)
  await isAt(page, admins)
  await expect(top(page).getByText('王一')).toBeVisible()
  await expect(top(page).getByText('李二')).toHaveCount(0)
  await page.goBack()
  await page.evaluate(path => (location.hash = path), `${my}/add-staff`)
  await expect(row(page, '直属上级')).toContainText('请选择')
  await row(page, '直属上级').click()
  await expect(top(page).getByRole('button', { name: '确定 · 0' })).toBeVisible()
  // The first step back leaves the picker, the second the form. On the workbench the briefing must
  // still have its own choice.
  await page.goBack()
  await page.goBack()
  await expect(names).toHaveText('销售部、李二')
  expect((await (await asOwner(server.url)).person(li)).role!.map(({ name }) => name)).toEqual(['销售'])
})

test('a manager is offered the departments that he leads', async ({ page, signIn }) => {
  await signIn(leader)
  await top(page).locator('.data-briefing .names').click()
  // The checks for absence that follow would also pass on a list that has not arrived yet, so a
  // department that must be there is awaited first.
  await expect(top(page).getByLabel('选择销售部')).toBeVisible()
  await expect(top(page).getByLabel('选择售后部')).toHaveCount(0)
  await expect(person(page, '王一')).toHaveCount(0)

  // Of the whole company he sees their figures.
  await top(page).getByLabel('选择示范品牌').click()
  await confirm(page)
  await expect(top(page).locator('.data-briefing .names')).toHaveText('销售部')
})

test('quick taps on a slow network end at the last department', async ({ page, signIn }) => {
  // Holds each list request for half a second, so that the three taps below overlap and their
  // answers are still under way when the last department is tapped.
  await page.route(addressBook, async route => {
    await new Promise(later => setTimeout(later, 500))
    await route.continue()
  })
  await signIn(owner, `${my}/select-contacts`)
  await top(page)
    .getByRole('button', { name: /^销售部/ })
    .click()
  await top(page).getByRole('button', { name: /^一组/ }).click()
  await top(page).getByRole('button', { name: '示范品牌' }).click()
  await expect(person(page, '王一')).toBeVisible()
  // Outlasts the delay of 500 ms, so that a late answer for 销售部 or 一组 would have had time to
  // replace the list. The array in the next check demands exactly one row.
  await page.waitForTimeout(1500)
  await expect(top(page).locator('.c-person-row .name')).toHaveText(['王一'])
})

// ------------------------------------------------------------------------------------------- organisation

test('people are added and moved, and the address book follows them', async ({ page, server, signIn }) => {
  const known = await asOwner(server.url)
  await signIn(owner, '/pages/index/my')
  await openAddressBook(page)
  await top(page).getByText('售后部').click()
  await top(page).getByText('添加成员…').click()
  await row(page, '姓名').locator('input').fill('诸葛十')
  // Saving without a phone number must be refused with the form left open and the name kept, since
  // only the phone is filled in afterwards.
  await top(page).getByRole('button', { name: '保存', exact: true }).click()
  await expect(page.getByText('请填写手机')).toBeVisible()
  await row(page, '手机').locator('input').fill('13700000010')
  await top(page).getByRole('button', { name: '保存', exact: true }).click()
  await isAt(page, `${my}/address-book`)
  await expect(subtitle(page)).toHaveText('售后部')
  await expect(top(page).getByText('诸葛十')).toBeVisible()

  await top(page).getByText('通讯录设置').click()
  await top(page).getByText('更多').click()
  await top(page).getByText('批量移动成员').click()
  await person(page, '诸葛十').click()
  await confirm(page)
  await top(page).getByText('一组').click()
  await confirm(page)
  await isAt(page, `${my}/address-book`)
  await expect(subtitle(page)).toHaveText('一组')
  await expect(top(page).getByText('诸葛十')).toBeVisible()
  // Takes the last id listed for 一组 as the person who was just moved, and checks that 售后部 no
  // longer has it.
  expect(await known.staff(service)).not.toContain((await known.staff(team)).at(-1))

  // One step back leads to the whole brand and the next one out of the address book. The form, the
  // settings and the pickers passed on the way must therefore not be left in the history.
  await page.goBack()
  await expect(subtitle(page)).toHaveText('示范品牌')
  await page.goBack()
  await isAt(page, '/pages/index/my')
})

test('a department that was searched for opens, whoever was saved before', async ({ page, signIn }) => {
  await signIn(owner, '/pages/index/my')
  await openAddressBook(page)
  // Expects the address book on top and ends on an address book that shows 售后部, with the search
  // page behind it. The two runs differ in how the user goes on: first with back, then with the
  // button to the workbench.
  async function savePersonAndOpenDepartment(): Promise<void> {
    await top(page).getByText('员工名').click()
    await search(page, '周六')
    await top(page).getByRole('button', { name: /周六/ }).click()
    await top(page).getByRole('button', { name: '保存', exact: true }).click()
    await isAt(page, `${my}/search-staff`)
    await search(page, '售后')
    await top(page)
      .getByRole('button', { name: /^售后部/ })
      .click()
    await isAt(page, `${my}/address-book`)
    await expect(subtitle(page)).toHaveText('售后部')
  }
  await savePersonAndOpenDepartment()
  await page.goBack()
  await isAt(page, `${my}/search-staff`)
  await page.goBack()
  // The address book below the search page does not show 售后部, which was opened from the search,
  // but 销售部, where it has followed the person who was saved.
  await expect(subtitle(page)).toHaveText('销售部')

  await savePersonAndOpenDepartment()
  await top(page).getByRole('button', { name: '回到工作台' }).click()
  await top(page).locator('.page-foot').getByText('我的').click()
  // This call is itself a check: it fails unless the address book opens at 示范品牌 again, with
  // nothing left over from the saved person or the searched department.
  await openAddressBook(page)
})

test('a department is added under another one, renamed and deleted', async ({ page, server, signIn }) => {
  await signIn(owner, '/pages/index/my')
  await openAddressBook(page)
  await top(page).getByText('通讯录设置').click()
  await top(page).getByText('添加部门').click()
  // A locator is looked up anew at each use, so this one serves both for adding and for renaming,
  // and a count of 0 means that the sheet has closed.
  const sheet = top(page).locator('.c-sheet:visible')
  await sheet.getByPlaceholder('请输入部门名称').fill('夜班')
  await sheet.getByText('上级部门').click()
  await isAt(page, `${my}/select-department`)
  await top(page).getByText('售后部').click()
  await confirm(page)
  // The name was typed before the trip to the department picker and has to survive it, or the
  // department would be added without one.
  await expect(sheet.getByPlaceholder('请输入部门名称')).toHaveValue('夜班')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(sheet).toHaveCount(0)

  await page.goBack()
  await top(page)
    .getByRole('button', { name: /^售后部/ })
    .click()
  await top(page).getByRole('button', { name: /^夜班/ }).click()
  // Acts on the department that the address book is showing, so the right one must be open before
  // the call.
  const more = async (choice: string) => {
    await top(page).getByText('通讯录设置').click()
    await top(page).getByText('更多').click()
    await top(page).getByText(choice).click()
  }
  await more('修改当前部门名称')
  await sheet.getByPlaceholder('请输入部门名称').fill('晚班')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(subtitle(page)).toHaveText('晚班')
  await more('删除部门')
  const question = page.locator('.van-dialog')
  await expect(question).toContainText('是否删除当前部门：晚班')
  await question.getByText('确定').click()
  await expect(subtitle(page)).toHaveText('售后部')
  const [company] = await (await asOwner(server.url)).departments()
  // The new department was placed under 售后部, so an empty list there shows that the deletion
  // reached the server, and under the right parent.
  expect(company!.children.find(({ id }) => id === service)!.children).toEqual([])
})

test('who leads a department stays ticked where the others lead nothing at all', async ({ page, signIn }) => {
  // Lets the real answer through but turns empty lists of led departments into null. Entries that
  // do lead a department keep their list, so one answer has both forms. The replacement works on
  // the raw text and relies on JSON without spaces.
  await page.route(addressBook, async route => {
    const response = await route.fetch()
    const text = (await response.text()).replaceAll(
      '"competent_department_ids":[]',
      '"competent_department_ids":null',
    )
    await route.fulfill({ response, body: text })
  })
  await signIn(owner, `${my}/staff-list?departmentId=${sales}&type=setLeader`)
  await expect(top(page).getByRole('button', { name: '确定 · 1' })).toBeVisible()
  await person(page, '李二').click()
  const sent = postsTo(page, '/account/user/department/setSupervisor')
  await confirm(page)
  // The department is expected as the string '5', and the people in the order of their ticks: 18,
  // who led it from the start, then 5, who was added.
  await expect.poll(() => sent).toEqual([{ id: String(sales), user_ids: [zhou, li] }])
})

test('who was moved while the user went back is no longer listed', async ({ page, signIn }) => {
  await signIn(owner, `${my}/staff-list?departmentId=${team}&type=move`)
  await person(page, '员工01').click()
  await confirm(page)
  await top(page).getByText('销售部').click()
  // Keeps the move pending until `release()` is called. It has to be in place before the
  // confirmation, so that the user is back on the list while the move is still unfinished.
  const release = await holdBack(page, /batchMove/)
  await confirm(page)
  await page.goBack()
  await isAt(page, `${my}/staff-list`)
  release()
  await expect(person(page, '员工01')).toHaveCount(0)
  // The tick has to go together with the row; otherwise the count would include somebody who can
  // no longer be seen or unticked.
  await expect(top(page).getByRole('button', { name: '确定 · 0' })).toBeVisible()
})

// -------------------------------------------------------------------------------------------- staff record

test('a person in two departments keeps both until another one is chosen', async ({
  page,
  server,
  signIn,
}) => {
  const known = await asOwner(server.url)
  const form = `${my}/add-staff?id=${qian}`
  const before = await known.person(qian)
  // Guards the premise: unless the person starts with both 5 and 9, keeping both would prove
  // nothing.
  expect(before.department_ids).toEqual([sales, service])
  await signIn(owner, form)
  await row(page, '职位').locator('input').fill('主管')
  // Looking at the department and confirming it is no change.
  await row(page, '部门').click()
  await confirm(page)
  await top(page).getByRole('button', { name: '保存' }).click()
  await expect.poll(async () => (await known.person(qian)).position).toBe('主管')
  // All fields read before are compared again with only the position replaced, so a save that
  // dropped the second department would fail here.
  expect(await known.person(qian)).toMatchObject({ ...before, position: '主管' })

  await signIn(owner, form)
  await row(page, '部门').click()
  await top(page).getByText('一组').click()
  await confirm(page)
  await top(page).getByRole('button', { name: '保存' }).click()
  // A real choice replaces the whole list: [5, 9] becomes [6].
  await expect.poll(async () => (await known.person(qian)).department_ids).toEqual([team])
})

test('a form sends the whole record, over what a colleague has saved meanwhile', async ({
  page,
  server,
  signIn,
}) => {
  const { token } = await signedIn(server.url, owner)
  const known = await asOwner(server.url)
  const before = await known.person(zhou)
  await signIn(owner, `${my}/add-staff?id=${zhou}`)
  await row(page, '职位').locator('input').fill('经理')
  // Reading a person gives roles as objects, while saving takes their ids, so `role` is taken out
  // and sent as `user_role_ids`. The default covers a person without roles.
  const { role = [], ...record } = before
  const colleagues = { ...record, user_role_ids: role.map(({ id }) => id), job_at: '2020-02-02' }
  await call(server.url, '/account/user/index/addOrUpdate', token, colleagues)
  const sent = postsTo(page, '/account/user/index/addOrUpdate')
  await top(page).getByRole('button', { name: '保存' }).click()
  // The form was opened before the colleague changed `job_at`, yet his value must survive. Only
  // the edited position may come from the form; the rest has to match the record as it is when
  // saving.
  await expect.poll(() => known.person(zhou)).toEqual({ ...before, position: '经理', job_at: '2020-02-02' })
  // A single post is expected, with the id as a string and the name repeated as `nickname`. `sex`
  // is expected only if the record has a value that is not empty or zero.
  expect(sent).toEqual([
    {
      id: String(zhou),
      name: before.name,
      nickname: before.name,
      phone: before.phone,
      department_ids: before.department_ids,
      position: '经理',
      job_at: '2020-02-02',
      picture: before.picture,
      ...(before.sex && { sex: before.sex }),
      superior_user_ids: before.superior_user_ids,
      user_role_ids: colleagues.user_role_ids,
    },
  ])
})

test('a record that did not load cannot be saved', async ({ page, server, signIn }) => {
  await page.route(details, route => route.abort())
  await signIn(owner, `${my}/add-staff?id=${zhou}`)
  await expect(top(page).getByText('网络连接不上')).toBeVisible()
  // A save from a form that never got its record could overwrite the person with empty fields, so
  // the button must be missing until the reload succeeds.
  await expect(top(page).getByText('保存')).toHaveCount(0)
  await page.unroute(details)
  await top(page).getByText('重新加载').click()
  await expect(row(page, '姓名').locator('input')).toHaveValue('周六')
  const before = await (await asOwner(server.url)).person(zhou)
  await top(page).getByRole('button', { name: '保存' }).click()
  await expect(top(page)).not.toHaveAttribute('data-path', `${my}/add-staff`)
  expect(await (await asOwner(server.url)).person(zhou)).toEqual(before)
})

test('who leaves the form while it is being saved is not sent back twice', async ({ page, signIn }) => {
  await signIn(owner, '/pages/index/my')
  await openAddressBook(page)
  // Holds the save for a second, long enough to leave the form by hand while it is still running.
  await page.route(/addOrUpdate/, async route => {
    await new Promise(later => setTimeout(later, 1000))
    await route.continue()
  })
  await top(page).getByText('销售部').click()
  await top(page).getByText('通讯录设置').click()
  await top(page).getByText('周六').click()
  // The wait starts before the click so that the answer cannot be missed; it is awaited only after
  // the step back.
  const saved = page.waitForResponse(/addOrUpdate/)
  await top(page).getByRole('button', { name: '保存' }).click()
  await page.goBack()
  await saved
  // Leaves time for a second, automatic step back after the answer. It would lead away from 销售部,
  // which the last two checks would notice.
  await page.waitForTimeout(600)
  await isAt(page, `${my}/address-book`)
  await expect(subtitle(page)).toHaveText('销售部')
})

test('the own number is changed with a code that goes to the new one', async ({ page, server, signIn }) => {
  const phone = '13700000020'
  await signIn(salesman, '/pages/index/my')
  await top(page).getByText(`(${salesman})`).click()
  await top(page).getByText('修改').click()
  await row(page, '新手机').locator('input').fill(phone)
  await top(page).getByText('获取验证码').click()
  await expect(top(page).getByText(/^重试\(\d\d\)$/)).toBeVisible()
  await row(page, '验证码').locator('input').fill('0')
  await confirm(page)
  await isAt(page, `${my}/edit-phone`)
  // Takes the latest message to the new number. Had the code gone to the old number, nothing would
  // be found and the test would stop here.
  await row(page, '验证码')
    .locator('input')
    .fill(server.outbox.findLast(sent => sent.phone === phone)!.text)
  await confirm(page)
  await isAt(page, `${my}/staff-info`)
  await expect(row(page, '手机')).toContainText(phone)
})

// -------------------------------------------------------------------------------------------------- rights

test('an employee looks people up and changes nobody', async ({ page, server, signIn }) => {
  const known = await asOwner(server.url)
  const employee = '13800000101'
  await signIn(employee, '/pages/index/my')
  await openAddressBook(page)
  await top(page).getByText('销售部').click()
  // Either person is enough to show that the list has loaded. `first()` is needed because the
  // expectation refuses a locator that matches two elements.
  await expect(top(page).getByText('赵三').or(top(page).getByText('周六')).first()).toBeVisible()
  for (const control of ['通讯录设置', '离职管理', '添加成员…'])
    await expect(top(page).getByText(control)).toHaveCount(0)
  await top(page).getByText('周六').click()
  await isAt(page, `${my}/staff-info`)
  await expect(row(page, '手机')).toContainText(leader)
  await expect(top(page).getByText('修改')).toHaveCount(0)

  // Not even on a page that he was never led to.
  const before = await known.person(zhou)
  // Goes round the hidden controls by address. The form does open, so the refusal has to come on
  // saving, and the stored record must stay as it was.
  await page.evaluate(path => (location.hash = path), `${my}/add-staff?id=${zhou}`)
  await row(page, '姓名').locator('input').fill('别人')
  await top(page).getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('只有管理员可以修改其他员工的信息')).toBeVisible()
  expect(await known.person(zhou)).toEqual(before)
})

// ----------------------------------------------------------------------------------------------- workbench

test('what a lost network has kept from the workbench comes with another try', async ({ page, signIn }) => {
  const menu = /getPermissionsList/
  await page.route(menu, route => route.abort())
  await signIn(owner)
  const common = top(page).locator('.feature-grid', { hasText: '常用功能' }).first().getByRole('listitem')
  // Without the menu only the entry 全部 is left, and the other entries must appear after the retry
  // without signing in again.
  await expect(common).toHaveText(['全部'])
  await page.unroute(menu)
  await top(page).getByText('重新加载').click()
  await expect(common).toHaveCount(8)
  await expect(top(page).getByText('重新加载')).toHaveCount(0)
})

test('on the first of a month, an app that has stayed open asks for the new targets', async ({
  page,
  signIn,
}) => {
  // Fixes what the page reads as the current time while its timers go on running. It is set before
  // signing in so that the first targets are loaded for May.
  await page.clock.setFixedTime('2026-05-31T20:00')
  await signIn(owner)
  await expect(top(page).locator('.target-rings .rings').first()).toBeVisible()
  await page.clock.setFixedTime('2026-06-01T08:00')
  // The step away and back is passed as a function, so that the request it causes can be caught.
  // Its month must come from the clock at that moment, not from the one at sign-in.
  const { stat_time } = await queryAfter(page, /getSpeedList/, () => leaveAndReturn(page))
  expect(stat_time).toBe('2026-06')
})
