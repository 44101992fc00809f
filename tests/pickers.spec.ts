/*
 * Checks when the pickers for members and contacts keep a selection and when they drop it, reading
 * the number chosen from the label of the confirm button.
 */
import { button, expect, owner, person, row, search, test, top } from './app'

// As on most phones, things move here.
test.use({ contextOptions: { reducedMotion: 'no-preference' } })

const my = '/sub-packages/my/pages'

test('the × of the search box keeps the members of a role; a search drops them', async ({ page, signIn }) => {
  await signIn(owner, `${my}/role-manage/role-add?id=2`)
  await row(page, '成员').tap()
  const confirm = button(page, /^确定/)
  const clear = top(page).locator('.van-field__clear')
  // Waits for a number above zero, so the text remembered next is that of the loaded members.
  await expect(confirm).toHaveText(/· [1-9]/)
  const members = await confirm.innerText()
  await top(page).getByRole('searchbox').fill('王')
  await clear.tap()
  await expect(top(page).getByRole('searchbox')).toHaveValue('')
  await expect(confirm).toHaveText(members)

  await search(page, '王一')
  await expect(confirm).toHaveText(/· 0/)
  await expect(person(page, '李二')).toHaveCount(0)
  await person(page, '王一').tap()
  await top(page).getByRole('searchbox').tap()
  // Clearing after a real search brings the others back but not the dropped members: the count
  // stays at the one just picked.
  await clear.tap()
  await expect(person(page, '李二')).toBeVisible()
  await expect(confirm).toHaveText(/· 1$/)
})

for (const picker of ['select-contacts', 'select-department-contacts'])
  test(`an empty search in ${picker} goes back to the company`, async ({ page, signIn }) => {
    await signIn(owner, `${my}/${picker}?type=checkbox`)
    await button(page, /^销售部/).tap()
    await person(page, '李二').tap()
    await search(page, '')
    await expect(top(page).locator('nav').getByRole('button')).toHaveText(['示范品牌'])
    await expect(person(page, '李二')).toHaveCount(0)
    // The pick made inside the department survives the return to the company, though its row is no
    // longer shown.
    await expect(button(page, /^确定/)).toHaveText(/· 1$/)
  })
