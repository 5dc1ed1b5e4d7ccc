import { isMissing, type Id } from '@/utils/serverData'

type Node = Id | null | undefined

export const commissionChain = ['yw_gm', 'bgsfzr', 'cwfzr', 'fgld', 'zjl', 'dsz']
export const transportCostChain = ['scbhq', 'jyaqhbbjl', 'cwbkj', 'yw_gm', 'bgsfzr', 'fgld']
export const invoiceChain = ['scbhq', 'yw_gm', 'cw']
const workerChain = ['scbhq', 'yw_gm', 'bgsfzr', 'fgld']
const profitChain = ['scbhq', 'scbzg', 'yw_gm']

/**
 * Returns true when the role's step is current or still ahead: later approvers may decide early.
 * Node 1 is the applicant's, and a role outside the chain counts as that step.
 */
export const isAtOrAfterNode = (chain: readonly string[], role: string, childNode: Node) =>
  !isMissing(childNode) && chain.indexOf(role) + 2 >= Number(childNode)

/** Only the role of the current node decides. */
const isAtNode = (chain: readonly string[]) => (role: string, childNode: Node) =>
  chain[Number(childNode) - 2] === role

export const mayDecideProfit = isAtNode(profitChain)
export const mayDecideWorkers = isAtNode(workerChain)
