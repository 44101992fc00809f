/*
 * Drives the lead form in a browser, from entering and editing a lead to choosing who stands
 * behind its source, and checks how it copes with duplicates and failed requests. Each test acts
 * through shared helpers, then compares what the page shows with what went over the network or
 * what the server holds. Recorders are set up before the steps they watch, because their arrays
 * are compared afterwards. Failures are staged with page.route and have to be lifted before the
 * step that should succeed.
 */
import type { Page } from '@playwright/test'
import type { ClueDetail } from '../../src/store/records/clues'
import {
  button,
  call,
  chooseInSheet,
  choosePicture,
  expect,
  field,
  fieldErrors,
  holdBack,
  isAt,
  owner,
  partTimer,
  postsTo,
  queriesTo,
  registerCompany,
  row,
  salesman,
  signedIn,
  storeOwner,
  test,
  toast,
  top,
} from '../app'
import { watchCalls } from '../calls'

const pages = '/sub-packages/clues/pages/clues'
const form = `${pages}/clues-new`
const detail = `${pages}/clues-detail`
const savePath = '/clue/index/addOrUpdate'

const created = (page: Page) => top(page).getByText('线索创建成功')
/**
 * The pattern must match the whole text and allows one digit, as in "(1/9)". A page with two
 * picture fields gives two matches, in page order.
 */
const pictureCounts = (page: Page) => top(page).getByText(/^\(\d\/9\)$/)

/**
 * Fills a name and a source, but no lead type. Where the form shows a type row, the caller chooses
 * the type first, as the test with the taken phone number does.
 */
async function fillLeast(page: Page, name: string): Promise<void> {
  await field(page, '姓名').fill(name)
  await chooseInSheet(page, '线索来源', '自然到店')
}

/**
 * Waits for the success text, so callers can compare their recorded posts right after it without
 * racing the request.
 */
async function create(page: Page): Promise<void> {
  await button(page, '提交').tap()
  await expect(created(page)).toBeVisible()
}

test('a lead is entered with the fields of its type, and saved once', async ({ page, signIn }) => {
  test.slow()
  const saves = postsTo(page, savePath)
  await signIn(salesman, `${pages}/clues`)
  await button(page, '新增').tap()
  await isAt(page, form)
  await button(page, '提交').tap()
  await expect(fieldErrors(page)).toHaveText(['请选中线索类型', '请输入姓名', '请选择线索来源'])

  await chooseInSheet(page, '线索类型', 'tob')
  await field(page, '姓名').fill('司马 婉清')
  await chooseInSheet(page, '线索来源', '线上推广')
  await field(page, '电话').fill('1391111000')
  await button(page, '提交').tap()
  // Each value breaks one rule: the name contains a space, the source still lacks its second
  // choice, and 1391111000 has ten digits instead of eleven.
  await expect(fieldErrors(page)).toHaveText(['只能输入中英文或数字', '请选择', '手机号码不正确'])
  // The button has its text again when the wait after the tap is over.
  await expect(button(page, '提交')).toBeVisible()
  await field(page, '姓名').fill('司马婉清')
  await chooseInSheet(page, '线上推广', '短视频')
  await field(page, '电话').fill('13911110001')

  await button(page, '展开').tap()
  await chooseInSheet(page, '核定预算', '15w')
  // This address is there to be overwritten: picking the community has to put 花园路1号 in its place,
  // and that value must outlast the change of type from tob to toc.
  await field(page, '详细地址').fill('写错的地址')
  await row(page, '小区/乡村').tap()
  await top(page).getByText('花园小区', { exact: true }).tap()
  await isAt(page, form)
  await chooseInSheet(page, '线索类型', 'toc')
  await expect(field(page, '详细地址')).toHaveValue('花园路1号')
  await button(page, '精装房').tap()
  await chooseInSheet(page, '装修风格', '原木风')
  await chooseInSheet(page, '进场阶段', '水电')
  await top(page).getByPlaceholder('请输入内容').fill('想做人字拼')
  // Three quick clicks may send one post. The array match below also compares lengths, and
  // recording began before the two refused submits, so a post from any of them would fail the
  // test.
  await button(page, '提交').click({ clickCount: 3 })
  await expect(created(page)).toBeVisible()
  expect(saves).toMatchObject([
    {
      type: 2,
      region_name: '上海市_上海市_闵行区',
      source_id: 32,
      source_rel_id: 321,
      source_rel_name: '短视频',
      community_id: '{"code":81,"value":"花园小区"}',
      address: '花园路1号',
      expect_price: '15w',
      house_type: expect.any(Number),
      decor_style: expect.any(Number),
      start_stage: expect.any(Number),
      remark: '想做人字拼',
    },
  ])

  await button(page, '继续新增').tap()
  await expect(field(page, '姓名')).toHaveValue('')
  await button(page, '返回').tap()
  await isAt(page, `${pages}/clues`)
  await expect(top(page).getByRole('heading', { name: '司马婉清' })).toBeVisible()
})

test('an edit keeps the pictures of each field apart, and is not saved without a new one', async ({
  page,
  signIn,
  server,
}) => {
  test.slow()
  const { token } = await signedIn(server.url, partTimer)
  // Reads lead 104 straight from the server and flattens its field groups into one object of key
  // and value, so the states before and after the edit can be compared whole.
  const readValues = async () => {
    const { field_groups } = await call<Required<ClueDetail>>(
      server.url,
      '/manage/clue/index/detail?id=104',
      token,
    )
    return Object.fromEntries(
      field_groups.flatMap(group => group.group_fields).map(({ key, value }) => [key, value]),
    )
  }
  const before = await readValues()
  const saves = postsTo(page, savePath)
  await signIn(partTimer, `${detail}?id=104&listType=1`)
  await button(page, '编辑').tap()
  await isAt(page, form)
  await button(page, '展开').tap()
  await expect(pictureCounts(page)).toHaveText(['(1/9)', '(2/9)'])
  await expect(top(page).getByPlaceholder('请输入内容')).toHaveValue(String(before.remark))
  await row(page, '装修风格').tap()
  await expect(button(page, '原木风')).toHaveAttribute('aria-pressed', 'true')
  // Tapping the style that is already pressed must not clear it: the comparison at the end accepts
  // a change in plan_pictures alone.
  await button(page, '原木风').tap()

  await page.route('**/attachment/index/upload', route => route.abort())
  await choosePicture(page)
  await expect(button(page, '上传失败，重试')).toBeVisible()
  await button(page, '收起').tap()
  await button(page, '提交').tap()
  await expect(button(page, '上传失败，重试')).toBeVisible()
  await expect(toast(page)).toHaveText('上传失败，请稍后再试')
  expect(saves).toEqual([])

  await page.unrouteAll()
  // The retry button is left alone here. The submit itself has to upload the picture that failed
  // before, and then save the lead.
  await button(page, '提交').tap()
  await isAt(page, detail)
  expect(await readValues()).toEqual({
    ...before,
    plan_pictures: [...(before.plan_pictures as string[]), expect.any(String)],
  })
})

test('an edit reads its own lead when another was handed over, and has no save before that', async ({
  page,
  signIn,
}) => {
  await signIn(partTimer, `${detail}?id=101&listType=1`)
  await expect(button(page, '编辑')).toBeVisible()
  await page.route('**/clue/index/detail*', route => route.abort())
  // Changing the hash moves within the running app without a reload, so anything kept in memory
  // from lead 101 is still there. The form must show lead 102 regardless, or an error while that
  // can't be read.
  await page.evaluate(to => (location.hash = to), `${form}?id=102&cluesType=2&actionType=edit`)
  await expect(top(page).getByText('网络连接不上')).toBeVisible()
  await expect(button(page, '提交')).toHaveCount(0)
  await page.unrouteAll()
  await button(page, '重新加载').tap()
  await expect(field(page, '姓名')).toHaveValue('周二')
})

test('a customer, a referrer or a partner stands behind a source', async ({ page, signIn }) => {
  test.slow()
  const saves = postsTo(page, savePath)
  await signIn(salesman, `${form}?type=1`)
  await chooseInSheet(page, '线索类型', 'toc')
  await field(page, '姓名').fill('林晚')
  await button(page, '展开').tap()

  await chooseInSheet(page, '线索来源', '老客户介绍')
  // Once chosen, the text stands in the source row as well as in the row for the customer, so
  // last() takes the lower one.
  await row(page, '老客户介绍').last().tap()
  await button(page, '筛选').tap()
  await row(page, '小区/乡村').tap()
  await isAt(page, `${pages}/select-community`)
  await top(page).getByRole('searchbox').fill('湖滨')
  await page.keyboard.press('Enter')
  await top(page).getByText('湖滨小区', { exact: true }).tap()
  await button(page, '确定').tap()
  await top(page).getByRole('heading', { name: '吴四' }).tap()
  await button(page, '确定 · 1').tap()
  await isAt(page, form)
  await expect(row(page, '老客户介绍').last()).toContainText('吴四')
  // The community was a filter of the picker, not a choice of this form.
  await expect(row(page, '小区/乡村')).toContainText('请选择')

  // Referrers that didn't come are not taken for none.
  await page.route('**/referrer/getList*', route => route.abort())
  await chooseInSheet(page, '线索来源', '推荐官')
  await button(page, '提交').tap()
  await expect(fieldErrors(page)).toHaveText(['请选择'])
  await page.unrouteAll()

  await chooseInSheet(page, '线索来源', '合作伙伴')
  await chooseInSheet(page, '合作伙伴', '木言设计工作室（设计师）')
  await button(page, '新增合作伙伴').tap()
  // Confirms the sheet without picking a type, which is why the pattern for the saved name accepts
  // any text between the brackets.
  await chooseInSheet(page, '合作类型', '确定')
  await field(page, '公司名称').fill('木石设计')
  await top(page).locator('.page-foot').getByRole('button').tap()
  await isAt(page, form)
  await create(page)
  expect(saves).toMatchObject([{ source_id: 35, source_rel_name: expect.stringMatching(/^木石设计（.+）$/) }])
  await button(page, '跟进线索').tap()
  await isAt(page, detail)
})

test('namesakes come page by page, and a tap takes the name', async ({ page, signIn }) => {
  const queries = queriesTo(page, '/clue/index/getPageList')
  await signIn(owner, `${form}?type=2`)
  const panel = top(page).locator('.c-namesakes')
  await field(page, '姓名').fill('先生')
  // The double click must not ask for page 1 twice: the queries compared below are one for each
  // page, and two pages of 10 make the 20 buttons.
  await button(page, '查重').dblclick()
  await expect(panel).toContainText(/搜索“先生”相关线索\d+条/)
  await panel.getByRole('button').last().scrollIntoViewIfNeeded()
  await expect(panel.getByRole('button')).toHaveCount(20)
  expect(queries).toEqual(['1', '2'].map(page => ({ check_name: '先生', list_type: '2', size: '10', page })))

  // The field has the focus again when the namesake is tapped, and the tap must still take the
  // name and close the panel.
  await field(page, '姓名').focus()
  await panel.getByRole('button').first().tap()
  await expect(field(page, '姓名')).toHaveValue(/^.+先生$/)
  await expect(panel).toHaveCount(0)
})

test('the phone of another lead leads to that lead', async ({ page, signIn }) => {
  await signIn(owner, `${form}?type=1`)
  await chooseInSheet(page, '线索类型', 'toc')
  await fillLeast(page, '陈先生')
  // This number belongs to 陈一, while the form says 陈先生, so the name on the detail card tells which
  // lead was opened.
  await field(page, '电话').fill('13900000101')
  await button(page, '提交').tap()
  await expect(toast(page)).toHaveText('该手机号的线索已存在')
  await isAt(page, detail)
  await expect(top(page).locator('.c-detail-card')).toContainText('陈一')
})

test('what a lost network kept from the form is fetched at the next tap', async ({ page, signIn }) => {
  await page.route('**/manage/clue/**', route => route.abort())
  await signIn(storeOwner, `${form}?type=1`)
  await expect(top(page).getByText('网络连接不上')).toBeVisible()
  await page.unrouteAll()
  // Runs before the reload on purpose: the source must be choosable although the first requests
  // failed, and the name typed here has to survive the reload.
  await fillLeast(page, '林晚')
  await button(page, '重新加载').tap()
  await button(page, '展开').tap()
  await expect(button(page, '毛坯房')).toBeVisible()
  await expect(field(page, '姓名')).toHaveValue('林晚')
})

test('choices that come late open no sheet over another one', async ({ page, signIn }) => {
  const release = await holdBack(page, /partner\/getList/)
  const calls = watchCalls(page)
  await signIn(salesman, `${form}?type=1`)
  const sheets = top(page).locator('.c-sheet:visible')
  await chooseInSheet(page, '线索来源', '合作伙伴')
  await row(page, '合作伙伴').last().tap()
  await row(page, '所在区域').tap()
  await expect(sheets).toHaveCount(1)
  release()
  await calls.settled()
  // By now the held partner list has arrived. If it had opened a sheet of its own, cancelling the
  // region sheet would not bring the count to zero.
  await sheets.getByRole('button', { name: '取消' }).tap()
  await expect(sheets).toHaveCount(0)
  await chooseInSheet(page, '合作伙伴', '木言设计工作室（设计师）')
})

test('a store that has just registered enters a lead, with no type and no referrer to choose', async ({
  page,
  signIn,
  server,
}) => {
  await registerCompany(server, '13700009001')
  const saves = postsTo(page, savePath)
  await signIn('13700009001', `${pages}/clues`)
  await button(page, '新增').tap()
  await expect(button(page, '展开')).toBeVisible()
  await expect(row(page, '线索类型')).toHaveCount(0)
  await field(page, '姓名').fill('林晚')
  await chooseInSheet(page, '线索来源', '推荐官')
  // The one match is the source row itself. As there is no second row to fill, the save must pass
  // with an empty source_rel_id, unlike the case where the referrers failed to load.
  await expect(row(page, '推荐官')).toHaveCount(1)
  await create(page)
  expect(saves).toMatchObject([{ type: 2, source_rel_id: '', source_rel_name: '' }])
  await button(page, '关闭').tap()
  await expect(top(page).getByRole('heading', { name: '林晚' })).toBeVisible()
})
