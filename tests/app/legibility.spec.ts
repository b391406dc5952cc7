/*
 * Measures the rendered app, by computed styles and element sizes, to show that text stays
 * legible. The tests cover the contrast of theme colours, text enlarged by 30 %, pictures that
 * fail to load and an overlong error message. Measurements that do not retry come after an
 * expectation that waits for the page, since an empty page could pass unnoticed.
 */
import { expect, openPage, signIn, startAt, test } from '../support/app'
import { button, shown } from '../support/screen'

/** The relative luminance of a colour such as "#277a57" or "#fff", as WCAG defines it. */
function luminance(colour: string) {
  // Doubles each digit of the short form: "#fa0" becomes "#ffaa00". The "#" is no word character
  // and stays single.
  const digits = colour.length === 4 ? colour.replace(/\w/g, '$&$&') : colour
  return [0.2126, 0.7152, 0.0722].reduce((sum, weight, index) => {
    const value = parseInt(digits.slice(1 + 2 * index, 3 + 2 * index), 16) / 255
    return sum + weight * (value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4)
  }, 0)
}

test('grey and green text has a contrast of 4.5 on each background', async ({ page }) => {
  await page.goto('/')
  const luminanceOf = async (name: string) =>
    luminance(
      await page.evaluate((name) => getComputedStyle(document.body).getPropertyValue(name), name),
    )
  for (const text of ['--text-quiet', '--theme-text']) {
    for (const background of ['--card', '--ground', '--theme-tint']) {
      // Assumes that the background is the lighter colour; a darker one gives a ratio below 1 and
      // fails. White on a luminance of 0.18 gives 1.05 / 0.23, about 4.57, and passes.
      const contrast = ((await luminanceOf(background)) + 0.05) / ((await luminanceOf(text)) + 0.05)
      expect.soft(contrast, `${text} on ${background}`).toBeGreaterThanOrEqual(4.5)
    }
  }
})

test('labels and calendar days have room for text of 130 %', async ({ page }) => {
  const enlargeText = () =>
    shown(page).evaluate((frame) => {
      const elements = [...frame.querySelectorAll<HTMLElement>('*')]
      // Reads the sizes before changing one. Otherwise a child that inherits its size would grow
      // twice: 14 px to 18.2 px with its parent, then to 23.66 px.
      const sizes = elements.map((element) => parseFloat(getComputedStyle(element).fontSize))
      elements.forEach((element, index) => {
        element.style.fontSize = `${(sizes[index] ?? 0) * 1.3}px`
        // An Android web view enlarges no lengths in em.
        element.style.setProperty('--van-field-label-width', '49px')
      })
    })

  await startAt(page, 'engineer', 'pages/module/sms/register')
  await expect(shown(page).getByText('城市', { exact: true })).toBeVisible()
  await enlargeText()
  const heights = await shown(page)
    .locator('.van-field__label')
    .evaluateAll((labels) => labels.map((label) => label.clientHeight))
  // A label that wraps is taller and adds a second height. Finding no labels gives size 0 and
  // fails too.
  expect(new Set(heights).size, 'all labels have one line').toBe(1)

  await openPage(page, 'pages/module/train/train')
  const days = shown(page).locator('[aria-label=日历] button[aria-pressed]')
  // Without this wait the list of days could be empty, and the check below would pass without
  // having measured a day.
  await expect(days.filter({ hasText: '考' }).first()).toBeVisible()
  await enlargeText()
  const cut = await days.evaluateAll((days) =>
    days.filter((day) => day.scrollHeight > day.clientHeight).map((day) => day.textContent),
  )
  expect(cut).toEqual([])
})

test.describe('a picture that does not arrive', () => {
  test.use({ expectedErrors: /Failed to load resource/ })

  test('shows a placeholder', async ({ page }) => {
    await page.route('**/*', (route) =>
      route.request().resourceType() === 'image' ? route.abort() : route.fallback(),
    )
    await signIn(page)
    // An image without replaced content has the value "normal" here, so a URL proves that the
    // placeholder is in use.
    await expect(shown(page).locator('.banners img').first()).toHaveCSS('content', /^url/)
  })
})

test('the beginning of a very long refusal is readable', async ({ page, server }) => {
  const msg = `库存不足 ${'at com.example.Service '.repeat(99)}`
  server.fail('QW_API_INC_selectHelp', { code: 500, msg })
  await startAt(page, 'engineer', 'pages/module/home/homeTopList/helpGuide')
  await button(page, '重试').click()
  const toast = page.getByRole('status').filter({ hasText: '库存不足' })
  await expect(toast).toBeInViewport({ ratio: 1 })
  const { height = 0 } = (await toast.boundingBox()) ?? {}
  // In a viewport 800 px high, the toast may take up 320 px.
  expect(height).toBeLessThanOrEqual(0.4 * (page.viewportSize()?.height ?? 0))
})
