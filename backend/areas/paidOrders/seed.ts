/*
 * Fills the world with sample paid orders placed between 1 and 30 days ago. The local `sell` turns
 * a project key and item counts into an order and adds it to the world. The order it returns is
 * then passed to `finish`, given a sales order number or linked to an incident. The last step
 * looks up incident 30039, so the incidents have to be seeded before this runs.
 */
import dayjs from 'dayjs'
import { roundMoney } from '../../../src/core/values/money'
import type { BwOrderItem } from '../../../src/data/paidOrders/records'
import type { World } from '../../world'
import { projects } from '../incident/process'
import { catalogue, payees } from './catalogue'
import { addOrder, finish, invoiceOf, salesOrderOf, type PaidOrder } from './records'

const linesOf = (counts: Record<string, number>): BwOrderItem[] =>
  catalogue.flatMap((row) => {
    // Walking the catalogue keeps the lines in catalogue order, whatever the order of the keys in
    // `counts`. A row with no count or a count of 0 adds nothing, and an id the catalogue lacks is
    // silently dropped.
    const productCount = counts[row.id]
    if (!productCount) return []
    return {
      productId: row.id,
      productName: row.partName ?? row.itemName ?? '',
      productCode: row.partCode ?? row.itemCode ?? '',
      productSalePrice: row.salePrice,
      productCount,
      productTotalPrice: roundMoney(Number(row.salePrice) * productCount),
      productType: row.partName ? 1 : 2,
    }
  })

const invoiceTo = (invoiceTitle: string) => ({
  type: 1,
  invoiceContent: '1',
  invoiceTitle,
  TaxNumber: '91310104MA1FR8XK2L',
  invoiceTakerEmail: 'finance@example.com',
  addres: '上海市徐汇区漕溪北路 398 号',
  mobile: '021-55500188',
  accountBank: '江南银行徐汇支行',
  account: '1001266309200088',
})

/** Orders of `engineer` in every status, with invoices in every state. */
export function seedPaidOrders(world: World): void {
  function sell(
    daysAgo: number,
    project: keyof typeof projects,
    counts: Record<string, number>,
    { title, ...given }: Partial<PaidOrder> & { title?: string } = {},
  ): PaidOrder {
    // `given` is spread last, so it can replace any default above it. Only an undefined title
    // leaves the order without an invoice.
    const { id: projectId, name: projectName } = projects[project]
    // The two extra hours keep even an order of 0 days ago in the past: 30 means 30 days and 2
    // hours before now.
    const created = dayjs().subtract(daysAgo, 'day').subtract(2, 'hour').toDate()
    return addOrder(world, {
      seller: 'engineer',
      source: { projectId, projectName, incidentId: '', incidentCode: '' },
      payee: payees[projectId],
      lines: linesOf(counts),
      created,
      invoice: title === undefined ? undefined : invoiceOf(invoiceTo(title), created),
      ...given,
    })
  }
  const insurer = '远航保险股份有限公司上海分公司'
  const bank = '江南银行股份有限公司'

  finish(world, sell(30, 'office', { bj2: 1, fw2: 1 }, { title: insurer, discount: 29.9 }))
  finish(world, sell(21, 'bank', { bj10: 2 }, { title: bank }))
  finish(world, sell(9, 'stores', { bj12: 10, fw5: 1 }))
  const withSalesOrder = [
    sell(14, 'office', { bj8: 1 }, { status: 3, revokeType: 0, finished: true, title: '' }),
    sell(6, 'office', { bj5: 1, fw4: 1 }, { status: 1, finished: true, title: insurer }),
    sell(5, 'stores', { fw1: 1 }, { status: 3, revokeType: 1, title: '' }),
    sell(3, 'bank', { bj7: 1, fw1: 1 }, { status: 1, title: bank }),
  ]
  for (const order of withSalesOrder) order.orderNo = salesOrderOf(order)
  sell(2, 'network', { bj11: 4 }, { status: 2 })

  // `sell` builds a new `source` object on each call, so filling in the incident here leaves the
  // other orders alone.
  const { source } = sell(1, 'office', { bj1: 2, fw1: 1 }, { discount: 16 })
  const { id: incidentId, code: incidentCode } = world.incidents.find('30039')
  Object.assign(source, { incidentId, incidentCode })
}
