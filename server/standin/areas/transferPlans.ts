/*
 * Lets sales staff raise transfer plans from their clients' stored batches, follow them and
 * confirm them. clientsOf sets the scope of a call, and batchesOf and ordersOf both build on it,
 * so the routes reach batches and plans through the caller's clients. A plan starts in
 * salesmanSponsorApply, which creates it through apply, and salesmanAffirm later passes it to
 * affirmPlan, with or without an approved worker request. companyIdOf joins clients to producers
 * by licence number.
 */
import { Role } from '../../../src/utils/roles'
import { restricted } from '../core/access'
import type { Api, Call } from '../core/api'
import { page, refuse, Reply, type Values } from '../core/engine'
import { type Client, clients, isSalesStaff } from '../records/clients'
import { mayTake, producers, receivers, requireRole } from '../records/partners'
import { packagesOf, wasteOf } from '../records/producers'
import { approvedWorkerRequests, workerRequests } from '../records/temporaryWorkers'
import { searchOrders, transitRow } from '../records/transferRows'
import { affirmPlan, apply, mayApply, transitOrders } from '../records/transfers'

/**
 * Makes ids comparable as strings, so a number 7 in a body equals the id '7'.
 */
const text = (value: unknown) => String(value ?? '')
const allOf = (rows: object[]) => new Reply({ rows, total: rows.length })

/** Only a client that is a producer on the platform has stored batches. */
const companyIdOf = (client: Client) =>
  producers.find((one) => one.licenseNumber === client.socialCreditCode)?.companyId ?? client.id

/** A salesperson has their own clients; the office sees all. */
const clientsOf = ({ user, role }: Call) =>
  clients.rows.filter((client) => role !== Role.salesperson || client.salesmanId === user.id)

function batchesOf(call: Call, companyId: unknown) {
  // Tests the derived company ids, the same ones that salesmanGetClientList hands out as
  // companyId.
  if (!clientsOf(call).map(companyIdOf).includes(text(companyId))) refuse('客户不存在')
  return packagesOf(text(companyId)).filter(mayApply)
}

function ordersOf(call: Call) {
  const companyIds = clientsOf(call).map(companyIdOf)
  return transitOrders.rows.filter((order) => companyIds.includes(order.from.companyId))
}

/**
 * Searching ordersOf instead of the whole store gives another salesperson's plan the same refusal
 * as an unknown code.
 */
const orderOf = (call: Call, code: unknown) =>
  ordersOf(call).find((order) => order.transitCode === code) ?? refuse('数据不存在')

/** The transfer plans that a salesperson raises for clients, and their confirmation. */
export default function transferPlanArea(unguarded: Api): void {
  // Routes must be registered on this api; one added to unguarded would skip the isSalesStaff
  // check.
  const api = restricted(unguarded, isSalesStaff)
  const root = '/biz/waste/transitOrder'

  api.get(`${root}/salesmanGetClientList`, (call) =>
    allOf(
      clientsOf(call).map((client) => ({
        companyId: companyIdOf(client),
        companyName: client.clientName,
        address: client.address,
        contact: client.pointOfContact,
        contactPhone: client.tel,
        licenseNumber: client.socialCreditCode,
      })),
    ),
  )
  api.get(`${root}/companyIdGetWasteList`, (call) =>
    allOf(
      batchesOf(call, call.query['companyId']).map((row) => ({
        receiptId: row.receiptCode,
        figureCode: row.figureCode,
        wasteName: row.wasteName,
        wasteCode: row.wasteCode,
        patternName: wasteOf(row).pattern,
        packCapacityName: row.packCapacityName,
        packTextureName: row.packTextureName,
        packVesselName: row.packVesselName,
        weight: row.weight,
      })),
    ),
  )
  api.post(`${root}/salesmanSponsorApply`, (call) => {
    const { body, user } = call
    // Stricter than the check on the whole area: whoever else isSalesStaff admits can read the
    // lists but not raise a plan.
    requireRole(user, Role.salesperson)
    // Holds what may still be applied for, so a batch that was taken after the page loaded is
    // refused in the loop below.
    const free = batchesOf(call, body['companyId'])
    // Keyed by batch id. If wasteList names a batch twice, the later direction wins, and the batch
    // still enters the plan once because rows are picked from free.
    const directions: Record<string, string> = {}
    for (const line of Array.isArray(body['wasteList']) ? (body['wasteList'] as Values[]) : []) {
      const row =
        free.find((one) => one.receiptCode === line['receiptId']) ??
        refuse('所选危废已申请转运，请刷新后重试！')
      directions[row.id] = text(line['direction']) || refuse('请填写终端处置去向')
    }
    if (!body['contact'] || !body['phone']) refuse('请填写联系人和联系电话')
    const rows = free.filter((row) => row.id in directions)

    // The destination is free text: a plant that it names, else the first that is licensed.
    const licensed = receivers.filter((to) => mayTake(to, rows))
    // One plant receives all the batches of a plan. With A and B licensed in that order, the
    // directions 'B' and 'elsewhere' choose B, and directions that name neither choose A. The
    // company name must match exactly. If no plant is licensed, apply receives undefined.
    const named = licensed.find((to) => Object.values(directions).includes(to.companyName))
    apply(user, rows, {
      to: named ?? licensed[0],
      transitTime: body['transitTime'],
      address: body['companyAddress'],
      contact: text(body['contact']),
      contactPhone: text(body['phone']),
      remark: text(body['remark']),
      plan: {
        salesmanId: user.id,
        isCar: body['isCar'] === 'Y' ? 'Y' : 'N',
        planPicture: text(body['planPicture']),
        directions,
      },
    })
  })

  api.get(`${root}/salesmanApplyList`, (call) =>
    page(searchOrders(ordersOf(call), call.query).map(transitRow), call.query),
  )
  api.get(`${root}/salesmanApplyListInfo`, (call) => {
    const order = orderOf(call, call.query['code'])
    // JSON drops undefined values, so null keeps these keys in the reply. An order that was not
    // raised as a plan has null for planPicture.
    return {
      ...transitRow(order),
      remark: order.remark,
      planPicture: order.plan?.planPicture ?? null,
      approvalVo: workerRequests.find(order.plan?.approvalId) ?? null,
    }
  })
  // `id` is the order's own, or that of the worker request to bind.
  api.post(`${root}/salesmanAffirm`, (call) => {
    const { body, user } = call
    const order = orderOf(call, body['transitCode'])
    const request = approvedWorkerRequests().find((row) => row.id === text(body['id']))
    // The id of an approved request binds that request, and the order's own id confirms the plan
    // without one. An id that is neither, such as that of a request still waiting for approval, is
    // refused.
    if (!request && text(body['id']) !== order.id) refuse('临时用工审批单不存在或未通过')
    // Without a request the spread adds nothing, so approvalId is left out altogether instead of
    // being passed as undefined.
    affirmPlan(user, order, {
      affirmRemark: text(body['affirmRemark']),
      ...(request && { approvalId: request.id }),
    })
  })
}
