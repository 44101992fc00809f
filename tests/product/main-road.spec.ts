/*
 * Follows one product of a new company from taking over classes through making, editing and
 * shelving it. The steps depend on each other and must run in this order. The SKUs read from the
 * server after the first save are the yardstick for the last check, which proves that rebuilding
 * them kept their ids.
 */
import type { Page } from '@playwright/test'
import type { ProductRecord } from '../../src/store/records/products'
import { button, call, expect, registerCompany, signedIn, test, top } from '../app'
import {
  beginProduct,
  chooseInMenu,
  fieldIn,
  productCard,
  productList,
  saveOnlyProduct,
  shelfTab,
  takeFlooringClasses,
} from '../products'

const founder = '13900001202'
const name = '水性木器漆'
/**
 * The last group varies fastest. The final check relies on this order, since prices are given by
 * position.
 */
const skuNames = ['颜色:红;尺寸:大', '颜色:红;尺寸:小', '颜色:蓝;尺寸:大', '颜色:蓝;尺寸:小']

async function enterPriceForAll(page: Page, price: string): Promise<void> {
  await button(page, '批量录入').click()
  await fieldIn(top(page).locator('.c-sheet:visible'), '采购价').fill(price)
  await button(page, '更新').click()
}

test('a new company makes a product of two spec groups, edits and shelves it; its SKUs keep their ids', async ({
  page,
  server,
  signIn,
}) => {
  test.slow()
  await registerCompany(server, founder)
  const { token } = await signedIn(server.url, founder)
  // Flattening over all products is enough, because the new company has only this one.
  const storedSkus = async () =>
    (await call<{ data: ProductRecord[] }>(server.url, '/manage/goods/index/getList', token)).data.flatMap(
      product => product.sku_list,
    )
  await signIn(founder, productList)

  await test.step('take the classes of an industry', () => takeFlooringClasses(page))

  await test.step('make', async () => {
    await beginProduct(page, name, '桶')
    await button(page, '多规格').click()
    await button(page, '添加规格').click()
    const specFields = top(page).getByRole('textbox', { name: /^规格(名称|值)$/ })
    // The pattern matches group names and values alike in page order: place 0 takes 颜色, 1 and 2
    // its values, 3 takes 尺寸.
    for (const [place, text] of ['颜色', '红', '蓝', '尺寸', '大', '小'].entries())
      await specFields.nth(place).fill(text)
    await button(page, '创建').click()
    await enterPriceForAll(page, '12')
    await saveOnlyProduct(page)
    await expect(productCard(page, name)).toContainText('￥12.00')
  })
  const made = await storedSkus()
  expect(made.map(sku => sku.name)).toEqual(skuNames)

  await test.step('edit, renaming a value and making the SKUs anew', async () => {
    await chooseInMenu(page, name, '编辑')
    await expect(fieldIn(top(page), '产品名称')).toHaveValue(name)
    await button(page, '下一步').click()
    // The second value field is 蓝, so two of the four SKUs change their names.
    await top(page).getByLabel('规格值').nth(1).fill('深蓝')
    await button(page, '创建').click()
    await enterPriceForAll(page, '15')
    await saveOnlyProduct(page)
    await expect(productCard(page, name)).toContainText('￥15.00')
  })

  await test.step('put on the shelf', async () => {
    await chooseInMenu(page, name, '上架-销售状态')
    const exclusivePrices = fieldIn(top(page), '专享价')
    await expect(exclusivePrices).toHaveCount(4)
    for (const place of skuNames.keys()) await exclusivePrices.nth(place).fill(String(11 + place))
    await button(page, '确认上架').click()
    await shelfTab(page, '上架中(1)').click()
    await expect(productCard(page, name)).toContainText('上架中')
  })

  // At place 2, 颜色:蓝;尺寸:大 becomes 颜色:深蓝;尺寸:大 with an exclusive price of 11 + 2, stored as 13.00.
  // Names with 红 pass through replace unchanged.
  expect(await storedSkus()).toMatchObject(
    made.map(({ id, name }, place) => ({
      id,
      name: name.replace('蓝', '深蓝'),
      dealer_price: '15.00',
      old_dealer_price: `${11 + place}.00`,
    })),
  )
})
