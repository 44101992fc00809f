/*
 * Drives the pages for roles and for handing over the leads and customers of people who left, and
 * compares the outcome with what the server holds. `asOwner` supplies the server's side; tests
 * usually read it before an action and again afterwards. `askToHandTo` goes through the staff
 * picker up to the closing question, and `handTo` builds on it and confirms, so a test can also
 * stop at the question and dismiss it. One test writes to the server's data directly to play the
 * part of a colleague.
 */
import type { Locator, Page } from '@playwright/test'
import { members } from '../../server/model/organisation'
import type { PageData } from '../../src/store/records/common'
import type { ResignedMember, RoleDetails, RoleRecord } from '../../src/store/records/account'
import {
  button,
  call,
  expect,
  isAt,
  loseReply,
  owner,
  person,
  row,
  salesman,
  signedIn,
  test,
  toast,
  top,
} from '../app'

// Roles and people who left, of the brand.
const salesRole = 2
const jia = 21
const yi = 22
const li = 5

const my = '/sub-packages/my/pages'
/**
 * This is a folder, not a page: `role-manage` and `role-add` lie below it, hence the repeated name
 * in some addresses.
 */
const roles = `${my}/role-manage`

const box = (page: Page, name: RegExp) => top(page).getByRole('checkbox', { name })

async function asOwner(url: string) {
  const { token } = await signedIn(url, owner)
  const get = <T>(path: string) => call<T>(url, path, token)
  return {
    roles: () => get<RoleRecord[]>('/account/user/role/list'),
    role: (id: number) => get<RoleDetails>(`/account/user/role/details?id=${id}`),
    /** How many leads and customers somebody who left still holds. */
    async held(id: number): Promise<number[]> {
      const { list } = await get<PageData<ResignedMember>>('/account/user/index/resignedList')
      const member = list.find(one => one.id === id)!
      // Leads come first and customers second; callers take the pair apart in this order. Somebody
      // missing from the list makes this line throw instead of counting as zero.
      return [member.clue_num, member.client_num]
    },
    async leadsOf(id: number): Promise<number[]> {
      // The large size asks for the leads in a single page, so that ids from before and after a
      // hand-over can be compared as whole lists.
      const path = `/manage/clue/index/getPageList?list_type=2&size=999&resign_uid=${id}`
      return (await get<PageData<{ id: number }>>(path)).list.map(lead => lead.id)
    },
  }
}

/** Picks the heir in the staff picker; answers with the question that follows. */
async function askToHandTo(page: Page, heir: string): Promise<Locator> {
  // The picker must already be opening when this is called. The dialog has to name the heir before
  // it is returned, so a wrong pick fails here and not after the hand-over.
  await isAt(page, `${my}/select-contacts`)
  await top(page).getByPlaceholder('搜索').fill(heir)
  await page.keyboard.press('Enter')
  await person(page, heir).click()
  await button(page, /^确定/).click()
  const question = page.getByRole('dialog')
  await expect(question).toContainText(heir)
  return question
}

/** The same, and confirms that he gets everything. */
async function handTo(page: Page, heir: string): Promise<void> {
  // Returns right after the click without waiting for the server, so a caller has to await a
  // visible change before reading counts.
  const question = await askToHandTo(page, heir)
  await question.getByRole('button', { name: '确认' }).click()
}

// ---------------------------------------------------------------------------------------------------- roles

test('a role starts from a template, gets other features and members, and is saved whole', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(owner, `${roles}/role-manage`)
  await button(page, '添加角色').click()
  await top(page).getByPlaceholder('请输入').click()
  await top(page).locator('.templates button', { hasText: '设计师' }).click()
  await expect(row(page, '功能')).toContainText('客户，合同，审批，考勤')

  await row(page, '功能').click()
  // The template brought four features with 审批 ticked, so this click takes it out and leaves
  // three: 客户, 合同 and 考勤.
  await box(page, /^审批/).click()
  await button(page, '保存').click()
  await expect(row(page, '功能')).toContainText('3个功能')
  await row(page, '成员').click()
  await person(page, '李二').click()
  await button(page, /^确定/).click()
  await expect(row(page, '成员')).toContainText('李二')
  // Two quick clicks must still create one role, which the length of `made` checks below.
  await button(page, '保存').dblclick()

  await expect(button(page, /^设计师\(1\)/)).toBeVisible()
  const api = await asOwner(server.url)
  const made = (await api.roles()).filter(({ name }) => name === '设计师')
  expect(made).toHaveLength(1)
  const { permission, user } = await api.role(made[0]!.id)
  expect(permission.map(({ name }) => name)).toEqual(['客户', '合同', '考勤'])
  expect(user.map(({ id }) => id)).toEqual([li])
})

test('what was chosen for a role goes when it is left, even what arrives later', async ({ page, signIn }) => {
  await signIn(owner, `${roles}/role-manage`)
  await button(page, '添加角色').click()
  await row(page, '功能').click()
  await box(page, /^线索/).click()
  await button(page, '保存').click()
  await expect(row(page, '功能')).toContainText('1个功能')
  await page.goBack()

  // Does nothing until a held request puts its own resolver here. The test therefore waits for the
  // request before it leaves the form, and calls this only once a new form is open.
  let answer = () => {}
  await page.route(/role\/details/, async route => {
    await new Promise<void>(resolve => (answer = resolve))
    await route.continue()
  })
  await button(page, '添加角色').click()
  await expect(row(page, '功能')).toContainText('选择')
  await top(page).getByPlaceholder('请输入').click()
  const asked = page.waitForRequest(/role\/details/)
  await top(page).locator('.templates button', { hasText: '店长' }).click()
  await asked
  await page.goBack()
  await isAt(page, `${roles}/role-manage`)
  await button(page, '添加角色').click()
  const answered = page.waitForResponse(/role\/details/)
  answer()
  await answered
  await row(page, '功能').click()
  // Neither the 线索 ticked by hand in the first form nor the template that arrived after the second
  // was left may show in this third one.
  await expect(box(page, /^线索/)).toHaveAttribute('aria-checked', 'false')
})

test('a load that fails never leads to a save that empties the role', async ({ page, server, signIn }) => {
  const api = await asOwner(server.url)
  const before = await api.role(salesRole)
  // Covers two loads: the details that fill the role form and the departments that the member
  // picker needs. Both are made to fail in turn, first for the form, then for the picker.
  const lost = /role\/details|department\/list/
  await page.route(lost, route => route.abort())
  await signIn(owner, `${roles}/role-add?id=${salesRole}`)
  await expect(button(page, '重新加载')).toBeVisible()
  await expect(button(page, '保存')).toHaveCount(0)
  await page.unroute(lost)
  await button(page, '重新加载').click()

  await page.route(lost, route => route.abort())
  await row(page, '成员').click()
  await expect(button(page, '重新加载')).toBeVisible()
  await page.unroute(lost)
  await button(page, '重新加载').click()
  // The count in the name proves that the picker still has the members the role had before.
  // Confirming an empty selection would empty the role on saving.
  await button(page, `确定 · ${before.user.length}`).click()
  await button(page, '保存').click()
  await expect(top(page)).not.toHaveAttribute('data-path', `${roles}/role-add`)
  expect(await api.role(salesRole)).toEqual(before)
})

test('a role is deleted although a member was taken out of it just before, and a colleague has added one', async ({
  page,
  server,
  signIn,
}) => {
  await signIn(owner, `${roles}/role-manage`)
  await button(page, /^兼职/).click()
  await row(page, '成员').click()
  await person(page, '赵三').click()
  await button(page, /^确定/).click()
  await expect(row(page, '成员')).not.toContainText('赵三')
  const partTime = (await (await asOwner(server.url)).roles()).find(({ name }) => name === '兼职')!
  // Adds a member straight in the server's data while the form is open, so the page cannot know of
  // him. The removal made in the form is not saved either, and the deletion has to succeed all the
  // same.
  const added = members(server.db).find({ company_id: 12, user_id: 16 })!
  members(server.db).update(added.id, { role_ids: [...added.role_ids, partTime.id] })
  await button(page, '删除').click()
  await isAt(page, `${roles}/role-manage`)
  await expect(button(page, /^兼职/)).toHaveCount(0)
  expect((await (await asOwner(server.url)).roles()).map(({ name }) => name)).not.toContain('兼职')
})

// ------------------------------------------------------------------------------------------------ hand-over

test('ticked leads go to the heir, and the others are listed once each', async ({ page, server, signIn }) => {
  const api = await asOwner(server.url)
  const [leads, customers] = await api.held(jia)
  await signIn(owner, `${my}/resignation-inheritance?id=${jia}&type=1`)
  const cards = top(page).locator('.c-page-list')
  // `nth` counts from zero, so this is the tenth card. Scrolling to it makes the list grow to 20,
  // and the ticks below then fall on both sides of it.
  await cards.nth(9).scrollIntoViewIfNeeded()
  await expect(cards).toHaveCount(20)
  await box(page, /^选择/).nth(15).click()
  await box(page, /^选择/).nth(3).click()
  await button(page, '分配给一人').click()
  await handTo(page, '李二')

  await expect(top(page).getByText(`共${leads! - 2}条数据`)).toBeVisible()
  expect(await api.held(jia)).toEqual([leads! - 2, customers])
  await expect(top(page).locator('[aria-checked="true"]')).toHaveCount(0)
  // Each round scrolls to the last card and waits briefly, so the list can load step by step. A
  // lead listed twice would push the count past the expected number, and the block would never
  // pass.
  await expect(async () => {
    await cards.last().scrollIntoViewIfNeeded()
    await expect(cards).toHaveCount(leads! - 2, { timeout: 500 })
  }).toPass()
})

test('a lead that went to its heir though the reply was lost is no longer ticked', async ({
  page,
  signIn,
}) => {
  await signIn(owner, `${my}/resignation-inheritance?id=${jia}&type=1`)
  const lead = box(page, /^选择/).first()
  // The name is kept because the locator means whichever lead is first at the time, which is
  // another one after the hand-over.
  const name = (await lead.getAttribute('aria-label'))!
  await lead.click()
  await button(page, '分配给一人').click()
  await loseReply(page, /addInheritedData/)
  await handTo(page, '李二')
  await expect(toast(page)).toHaveText('网络错误，请稍后再试')
  await expect(top(page).getByLabel(name, { exact: true })).toHaveCount(0)
  // The missing row alone does not prove that the tick is gone. Only the request to choose a lead
  // shows that the selection is empty.
  await button(page, '分配给一人').click()
  await expect(toast(page)).toHaveText('请选择要分配的线索')
})

test('all that the ticked people held goes to the heir', async ({ page, server, signIn }) => {
  const api = await asOwner(server.url)
  // Read before the hand-over, as afterwards these leads can no longer be found under the people
  // who left.
  const moving = [...(await api.leadsOf(jia)), ...(await api.leadsOf(yi))]
  await signIn(owner, `${my}/leave-management`)
  await button(page, '分配给其他成员').click()
  await expect(page.getByText('请选择要分配的成员')).toBeVisible()
  await box(page, /离职甲/).click()
  // The search takes the first ticked person off the list. His tick must outlast that, since his
  // leads and customers are expected to move too.
  await top(page).getByPlaceholder('请输入员工姓名/手机号').fill('13800000022')
  await page.keyboard.press('Enter')
  await expect(box(page, /离职甲/)).toHaveCount(0)
  await box(page, /离职乙/).click()
  await button(page, '分配给其他成员').click()
  const question = await askToHandTo(page, '李二')
  // A click outside the dialog dismisses it without handing anything over, and the way through the
  // picker starts again with the ticks kept.
  await page.mouse.click(5, 5)
  await expect(question).toBeHidden()
  await button(page, '分配给其他成员').click()
  await handTo(page, '李二')

  await expect(button(page, /离职乙/)).toContainText('待分配客户数：0待分配线索数：0')
  expect(await api.held(jia)).toEqual([0, 0])
  // The heir may hold other leads as well, so the moved ones need only be among his.
  expect(await api.leadsOf(li)).toEqual(expect.arrayContaining(moving))
})

// --------------------------------------------------------------------------------------------------- rights

test('an employee changes no role and sees nobody who left', async ({ page, server, signIn }) => {
  const api = await asOwner(server.url)
  const before = await api.role(salesRole)
  await signIn(salesman, `${roles}/role-add?id=${salesRole}`)
  await top(page).getByPlaceholder('请输入').fill('改名')
  for (const tried of ['保存', '删除']) {
    await button(page, tried).click()
    await expect(page.getByText('您没有权限进行此操作，请联系管理员')).toBeVisible()
    // Waits until the message has gone; otherwise the second round could take the message of the
    // first attempt for its own.
    await expect(page.getByText('您没有权限进行此操作，请联系管理员')).toBeHidden()
  }
  await isAt(page, `${roles}/role-add`)
  expect(await api.role(salesRole)).toEqual(before)
  await signIn(salesman, `${my}/leave-management`)
  await expect(top(page).getByText('没有取到离职员工')).toBeVisible()
})
