import { isMissing, type Id } from '@/utils/serverData'

type Node = Id | null | undefined

export const commissionChain = ['yw_gm', 'bgsfzr', 'cwfzr', 'fgld', 'zjl', 'dsz']
export const transportCostChain = ['scbhq', 'jyaqhbbjl', 'cwbkj', 'yw_gm', 'bgsfzr', 'fgld']
export const invoiceChain = ['scbhq', 'yw_gm', 'cw']
const profitChain = ['scbhq', 'scbzg', 'yw_gm']

/**
 * Whether the role's step has come or is still ahead: later approvers may decide early. Node 1 is
 * the applicant's, and a role outside the chain counts as that step.
 */
export const isAtOrAfterNode = (chain: readonly string[], role: string, childNode: Node) =>
  !isMissing(childNode) && chain.indexOf(role) + 2 >= Number(childNode)

/** A profit statement is decided only by the role of its current node. */
export const mayDecideProfit = (role: string, childNode: Node) =>
  profitChain[Number(childNode) - 2] === role
