/*
 * These tests drive the clock page as a phone user would, with the clocks, the phone's position
 * and the signed-in account set by each test. They read the outcome on the screen and, where a
 * record is sent, from the collected request bodies, so a refusal has to show its message and also
 * send nothing. Requests are held back in places to put a second action between a request and its
 * answer. Visits carry a draft of remark, customer and photos that belongs to one account, and
 * later steps rely on the draft that earlier ones left.
 */
import type { Page } from '@playwright/test'
import { clockTags } from '../../server/model/clock-records'
import { brand } from '../../server/seed/organisation'
import {
  button,
  choosePicture,
  expect,
  holdBack,
  inSheet,
  isAt,
  leaveAndReturn,
  owner,
  postsTo,
  registerCompany,
  row,
  salesman,
  sheet,
  tab,
  test,
  toast,
  toggle,
  top,
} from '../app'
import { clockFace, clockResult, setClocks, sign, standAt } from '../clock'
import { firstDay } from '../production-day'

const remarkEntry = (page: Page) => top(page).locator('.remark-entry')
const photos = (page: Page) => top(page).locator('.c-uploader img')
/**
 * Counts the entries of the `copies` store inside the browser. The app must have created the store
 * before this runs: opening a database that doesn't exist yet creates an empty one, and the
 * transaction would then throw.
 */
const savedPhotoSets = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number>(resolve => {
        const opening = indexedDB.open('saved-files')
        opening.onsuccess = () => {
          const counting = opening.result.transaction('copies').objectStore('copies').count()
          counting.onsuccess = () => resolve(counting.result)
        }
      }),
  )
const candidates = (page: Page) => top(page).locator('.visited-row')

test('clocking on takes the window and the workplace, and carries the minute of the tap', async ({
  page,
  server,
  signIn,
}) => {
  // Collecting starts before the first tap. The single-element match further down also checks the
  // length, so the two refused taps must not have posted a record.
  const records = postsTo(page, '/addOrUpdateCommuteRecord')
  await setClocks(page, server, 1, '07:58')
  await standAt(page, 200)
  await signIn(salesman, `${sign}/clock-in`)
  await expect(top(page)).toContainText('请在09:00:00之前打卡')
  await expect(top(page)).toContainText('示范品牌上海展厅附近')
  // The rows above have already appeared, so a count of zero here means that a salesman has no
  // settings entry, not that the page is still loading.
  await expect(top(page).getByText('设置', { exact: true })).toHaveCount(0)
  await clockFace(page).tap()
  await expect(toast(page)).toHaveText('未到可打卡时间')

  // At 07:58 both the time and the place were wrong, and the time was named. At 08:30 the window
  // is open, so the same tap now fails on the place, still 200 away.
  await setClocks(page, server, 1, '08:30')
  await clockFace(page).tap()
  await expect(toast(page)).toHaveText('未在打卡范围')

  await standAt(page, 40)
  await button(page, '重新定位').tap()
  await expect(top(page)).toContainText('您已在打卡范围内')
  // The face has had no time to follow.
  await setClocks(page, server, 1, '08:55')
  await clockFace(page).tap()
  await expect(clockResult(page).getByRole('heading')).toHaveText('打卡完成')
  // The time must be 08:55, when the face was tapped, although the page was last used at 08:30.
  // `closeTo` with 4 digits allows the longitude to differ by less than 0.00005 degrees.
  expect(records).toMatchObject([
    { type: 1, clock_at: '2035-01-01 08:55', longitude: expect.closeTo(121.47, 4) },
  ])
  await expect(clockFace(page)).toContainText('下班打卡')

  // 7 January 2035 is a Sunday. The page is left and opened again so that it takes up the new day.
  await setClocks(page, server, 7, '08:55')
  await leaveAndReturn(page)
  await expect(top(page)).toContainText('今日不上班，好好休息')
})

test('the notes of a visit outlive a restart, are nobody else’s, and are sent once', async ({
  page,
  server,
  signIn,
}) => {
  const visits = postsTo(page, '/addOutsideRecord')
  const remark = top(page).getByPlaceholder('请输入备注(必填)')
  // Signing in afresh stands for a restart or a change of user. The waits for the address and a
  // label keep the next tap from coming before the page has loaded.
  const openOutside = async (mobile: string) => {
    await signIn(mobile, `${sign}/clock-in`)
    await tab(page, '外出打卡').tap()
    await expect(top(page)).toContainText('黄陂北路')
    await expect(button(page, '扫楼')).toBeVisible()
  }
  await setClocks(page, server, 2, '14:10')
  await standAt(page, 0)
  await openOutside(salesman)

  // What is missing is asked for one thing at a time: the remark, then the customer, then the
  // photo. The refused tap also opens the editor, which is why a picture can be chosen at once.
  await clockFace(page).tap()
  await expect(toast(page)).toHaveText('请添加打卡备注')
  await choosePicture(page)
  await expect(photos(page)).toHaveCount(1)
  await button(page, '取消').tap()
  // The photo was added and then cancelled, so the reopened editor must be without it.
  await remarkEntry(page).tap()
  await expect(photos(page)).toHaveCount(0)
  await remark.fill('量了客厅')
  await button(page, '确认').tap()
  await clockFace(page).tap()
  await expect(toast(page)).toHaveText('请选择客户/线索')

  await button(page, /选择客户\/线索/).tap()
  await top(page).getByPlaceholder('搜索名称或手机号码').fill('陈晨')
  await expect(candidates(page)).toHaveText([/陈晨/, /陈晨/])
  // Two customers share the name. Exactly one ticked box shows that a choice marks its own row and
  // not each row of that name.
  await candidates(page).last().tap()
  await expect(top(page).getByRole('checkbox', { checked: true })).toHaveCount(1)
  await button(page, '确定').tap()
  await button(page, '确认').tap()
  await clockFace(page).tap()
  await expect(toast(page)).toHaveText('请上传备注图片')
  await choosePicture(page)
  await expect(photos(page)).toHaveCount(1)
  await button(page, '确认').tap()
  await expect(remarkEntry(page)).toContainText('1张')

  // This edit changes the text and deletes the photo, then is cancelled. The stored draft must
  // keep both, which shows when the salesman signs in again below.
  await remarkEntry(page).tap()
  await remark.fill('写错了')
  await button(page, '删除图片').tap()
  await button(page, '取消').tap()
  await expect(remark).toBeHidden()

  // The owner uses the same browser page, so an empty entry here proves that drafts are kept apart
  // by user.
  await openOutside(owner)
  await expect(remarkEntry(page)).toHaveText('添加备注…')
  await openOutside(salesman)
  await expect(remarkEntry(page)).toContainText(/量了客厅.*陈晨.*1张/)

  await button(page, '上门量房').tap()
  // With the answer held back, the second click surely falls while the first visit is still being
  // sent. `dispatchEvent` skips the checks that `tap` makes, so the click reaches the face even if
  // it is covered or disabled.
  const release = await holdBack(page, /addOutsideRecord/)
  await clockFace(page).tap()
  await expect.poll(() => visits.length).toBe(1)
  await clockFace(page).dispatchEvent('click')
  release()
  await expect(clockResult(page)).toContainText(/外出打卡完成.*上门量房.*客户陈晨.*量了客厅/)
  await expect(clockFace(page)).toContainText('第2次打卡')
  // One element means the second click sent nothing. The label's id is looked up in the server's
  // database by company and name, so the test doesn't depend on a fixed number.
  expect(visits).toMatchObject([
    {
      remark: '量了客厅',
      obj_type: 1,
      obj_user_name: '陈晨',
      clock_tag_id: clockTags(server.db).find({ company_id: brand, name: '上门量房' })!.id,
      image_paths: [expect.any(String)],
    },
  ])
  // A sent draft must not return with the next sign-in, or the same visit could be sent twice.
  await openOutside(salesman)
  await expect(remarkEntry(page)).toHaveText('添加备注…')
})

test('the photos of a draft leave the phone when their user signs out', async ({ page, signIn }) => {
  await standAt(page, 0)
  await signIn(salesman, `${sign}/clock-in`)
  await tab(page, '外出打卡').tap()
  await remarkEntry(page).tap()
  await top(page).getByPlaceholder('请输入备注(必填)').fill('客户家的卧室')
  await choosePicture(page)
  await expect(photos(page)).toHaveCount(1)
  await button(page, '确认').tap()
  await expect(remarkEntry(page)).toContainText('1张')
  // The count has to reach 1 first; otherwise the 0 after signing out would prove nothing. It is
  // polled because the page may show the photo before the store holds it.
  await expect.poll(() => savedPhotoSets(page)).toBe(1)

  await page.goto('/#/sub-packages/my/pages/setting/setting')
  await button(page, '退出登录').tap()
  // The confirming button may read 确定 or 确认. The last match is the one that comes latest in the
  // document, should the page beneath have such a button too.
  await page
    .getByRole('button', { name: /^确[定认]$/ })
    .last()
    .tap()
  await expect.poll(() => savedPhotoSets(page)).toBe(0)
})

test('the workplace is chosen on the map, and a visit is moved on it no farther than allowed', async ({
  page,
  server,
  signIn,
}) => {
  const map = page.getByRole('dialog', { name: '选择位置' })
  /** Moves the pin north, by about a metre for each px, and takes that place under a name. */
  async function pickOnMap(px: number, name: string): Promise<void> {
    // Hovering waits until the ground can take the pointer and puts it 100 px right and 150 px
    // down. `boundingBox` then gives the corner in page coordinates, so a `px` of 200 drags from y
    // + 150 to y + 350. Pulling the map down brings the north under the pin.
    await map.locator('.map-ground').hover({ position: { x: 100, y: 150 } })
    const { x, y } = (await map.locator('.map-ground').boundingBox())!
    await page.mouse.down()
    await page.mouse.move(x + 100, y + 150 + px, { steps: 5 })
    // A last step sideways, after a rest, keeps the map from gliding on.
    await page.clock.runFor(200)
    await page.mouse.move(x + 101, y + 150 + px)
    await page.mouse.up()
    await expect(map).toContainText(/\d+ 米/)
    await map.getByLabel('地点名称').fill(name)
    await map.getByRole('button', { name: '确定' }).tap()
    await expect(map).toBeHidden()
  }
  await setClocks(page, server, 4, '08:40')
  await standAt(page, 0)
  await registerCompany(server, '13900001702')
  await signIn('13900001702', `${sign}/sign-rules`)

  // The phone stays at 0 while the workplace is pinned 200 m away, so clocking is out of range at
  // first. Moving the phone by 200 and locating it again brings it within range.
  await test.step('a workplace 200 m north of the phone', async () => {
    await button(page, /^上下班打卡/).tap()
    await toggle(page, '打卡位置').tap()
    await row(page, /^位置/).tap()
    await expect(map).toContainText('黄陂北路')
    await pickOnMap(200, '新店')
    await expect(row(page, /^位置/)).toContainText('新店')
    await button(page, '确定').tap()
    await isAt(page, `${sign}/sign-rules`)
    await top(page).getByText('打卡', { exact: true }).tap()
    await expect(top(page)).toContainText('不在打卡范围内')
    await standAt(page, 200)
    await button(page, '重新定位').tap()
    await expect(top(page)).toContainText('您已在打卡范围内')
  })

  // Each move alone is below the limit. The map reopens at the place already taken, so the second
  // would end 400 m from the start; the distance is measured from there, and the address stays at
  // the first move.
  await test.step('two moves of 200 m under a limit of 300', async () => {
    const address = top(page).locator('button.address')
    await tab(page, '外出打卡').tap()
    await address.tap()
    await pickOnMap(200, '北门')
    await expect(address).toContainText('北门')
    await address.tap()
    await pickOnMap(200, '隔壁小区')
    await expect(toast(page)).toHaveText('微调距离不能超过300米')
    await expect(address).toContainText('北门')
  })
})

test('the picker lists what was last asked for, and forgets a customer among the leads', async ({
  page,
  signIn,
}) => {
  await signIn(salesman, `${sign}/chooce-man`)
  const search = top(page).getByPlaceholder('搜索名称或手机号码')
  // This choice among the customers has to be gone once the list has been switched to leads.
  await candidates(page).first().tap()

  // The name is typed character by character while answers are held, so one for an earlier text
  // may still be on its way when the full name is asked for.
  let release = await holdBack(page, /customer\/mall\/getList/)
  await search.pressSequentially('陈晨')
  release()
  await expect(candidates(page)).toHaveText([/陈晨/, /陈晨/])

  // The pattern covers the customer list alone. Clearing the search asks for customers again, and
  // the leads can load while that answer waits.
  release = await holdBack(page, /customer\/mall\/getList/)
  await search.fill('')
  await button(page, '客户').tap()
  await sheet(page).getByText('线索').tap()
  await inSheet(page, '确定').tap()
  await expect(sheet(page)).toHaveCount(0)
  await expect(candidates(page).first()).toBeVisible()
  const leads = await candidates(page).first().textContent()
  // The wait is set up before the release, since an answer that arrived first would be missed.
  // Once the late customers are in, the first row must still be the lead read above.
  const lateCustomers = page.waitForResponse(/customer\/mall\/getList/)
  release()
  await lateCustomers
  await button(page, '确定').tap()
  await expect(toast(page)).toHaveText('请选择一个线索')
  await expect(candidates(page).first()).toHaveText(leads!)
})

test('a visit’s record leads to whom it was for', async ({ page, signIn }) => {
  await signIn(owner, `${sign}/clock-details?id=1&type=outSide`)
  await expect(row(page, '打卡人')).toContainText('王一')
  await expect(button(page, '图片1')).toBeVisible()
  await row(page, '客户/线索').tap()
  // A visit can be for a customer or a lead, so either detail page is accepted.
  await expect(top(page)).toHaveAttribute('data-path', /(client|clues)-detail$/)
})

test('a company that has just registered clocks on without setting anything', async ({
  page,
  server,
  signIn,
}) => {
  await setClocks(page, server, 3, '08:40')
  await registerCompany(server, '13900001701')
  await firstDay(page)
  await signIn('13900001701', `${sign}/clock-in`)
  // No rule has been saved and no position given with `standAt`, yet the tap succeeds. The rules
  // opened afterwards show what applied: Monday to Friday from 09:00, and 3 January 2035 is a
  // Wednesday.
  await clockFace(page).tap()
  await expect(clockResult(page)).toContainText(/打卡完成.*上班.*08:40/)
  await page.unrouteAll()
  await top(page).getByText('设置', { exact: true }).tap()
  await isAt(page, `${sign}/sign-rules`)
  await expect(top(page)).toContainText('时间：周一至周五,09:00~18:00')
})
