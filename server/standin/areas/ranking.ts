/*
 * Answers the ranking request from a fixed table, already ordered from most contracts to fewest;
 * the route only names the columns.
 */
import type { Api } from '../api'

/** Contracts signed this year, and their money. */
const ranking = [
  ['孙晓明', 42, 1286000],
  ['周静', 37, 1104500],
  ['许磊', 31, 986200],
  ['方圆', 26, 742000],
  ['欧阳志远', 21, 615800],
  ['任杰', 14, 398000],
  ['田甜', 9, 214600],
] as const

export default function rankingArea(api: Api): void {
  api.get('/crmApp/contract/getPerformanceRank', () =>
    ranking.map(([salesmanName, count, money]) => ({ salesmanName, count, money })),
  )
}
