import { approvers } from '@/utils/roles'
import { type Id, isMissing } from '@/utils/serverData'

type Node = Id | null | undefined

/**
 * Returns true when the role's step is current or still ahead: later approvers may decide early.
 * Node 1 is the applicant's, and a role outside the chain counts as that step.
 */
export const isAtOrAfterNode = (chain: readonly string[], role: string, childNode: Node) =>
  !isMissing(childNode) && chain.indexOf(role) + 2 >= Number(childNode)

/** Only the role of the current node decides. */
const isAtNode = (chain: readonly string[]) => (role: string, childNode: Node) =>
  chain[Number(childNode) - 2] === role

export const mayDecideProfit = isAtNode(approvers.profit)
export const mayDecideWorkers = isAtNode(approvers.temporaryWorkers)
