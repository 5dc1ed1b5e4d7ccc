/*
 * Simulates oil drums whose sensor boards report level and voltage over time. No timer runs:
 * `currentDrums` writes the reports that fell due since a drum's last `heartTime`, so even reading
 * through it or `drumsOf` changes the tables. After seeding, new levels go through `report`, which
 * keeps the drum and its readings in step. Binding brings a new drum online and unbinding takes it
 * offline, which decides whether it goes on reporting.
 */
import type { DrumReading } from '../../../src/api/oil/storeOilApi'
import type { ShopOil, StoreOil } from '../../../src/api/socialStore/socialStoreApi'
import { refuse, round, table, when } from '../core/engine'
import { stores } from './stores'
import { textOfTime, timeOf } from './tracks'

/** A drum with its sensor board; `storeId` is empty while it is not bound to a store. */
export interface Drum extends Omit<StoreOil, 'statusLabel'>, ShopOil {
  id: string
  storeId: string
  curVoltage: number
}

export const [online, offline, inStock, voided] = ['0', '1', '3', '4']

const statusLabels: Record<string, string> = {
  [online]: '在线',
  [offline]: '离线',
  [inStock]: '在库',
  [voided]: '作废',
}

/** A drum that is online reports this often, and is one percent fuller each time. */
const reportMs = 30 * 60_000

/**
 * Strictly below: 3.2 does not count as low, the seeded 3.1 does.
 */
export const hasLowVoltage = ({ curVoltage }: { curVoltage: number }) => curVoltage < 3.2

export const newBoard = (id: string, isBig = false): Drum => ({
  id,
  oilId: id,
  storeId: '',
  oilIemi: '',
  iccid: '',
  oilSn: '',
  oilCapacity: isBig ? '1000' : '200',
  oilCapacityLabel: isBig ? '1000升' : '200升',
  oilHight: isBig ? 120 : 88,
  oilQuantityType: isBig ? '2' : '1',
  oilQuantityTypeLabel: isBig ? '吨桶' : '标准油桶',
  agent: '1',
  agentLabel: '绿源环保',
  status: inStock,
  oilPositionList: [],
  remark: '',
  capacityPercentage: 0,
  curVoltage: 3.6,
  heartTime: '',
})

const levels = [100, 46, 90, 12, 95, 63, 30, 18, 72, 55]
const voltages = [3.6, 3.5, 3.4, 3.1, 3.5, 3.3, 3.6]

/** Two at each store that hands over oil, then the boards in stock and two voided ones. */
export const drums = table<Drum>(() => {
  // Each store appears twice, which gives it two drums. The positions beyond `homes` become 26
  // boards in stock and then the two voided ones.
  const homes = stores.rows.filter((row) => row.accountType !== 'DC').flatMap((row) => [row, row])
  return Array.from({ length: homes.length + 28 }, (_, at) => {
    // Among the bound drums, the last of every six is offline and was heard from six hours ago.
    const isOffline = at % 6 === 5
    return {
      ...newBoard(String(7001 + at), at % 4 === 3),
      oilIemi: `86000000000${String(1001 + at)}`,
      iccid: `898600000000000${String(10001 + at)}`,
      oilSn: `YT2026${String(101 + at)}`,
      ...(at >= homes.length + 26 && { status: voided }),
      ...(homes[at] && {
        storeId: homes[at].id,
        status: isOffline ? offline : online,
        capacityPercentage: levels[at % levels.length]!,
        curVoltage: voltages[at % voltages.length]!,
        heartTime: when(0, isOffline ? -6 : 0),
      }),
    }
  })
})

/**
 * Projects backwards from the drum's present state, half an hour and one percent per report: a
 * drum at 12 percent stood at 10 two reports ago and at 0 from the twelfth on. The voltage is the
 * present one throughout.
 */
const readingOf = (drum: Drum, reportsAgo = 0) => ({
  oilId: drum.id,
  createTime: textOfTime(timeOf(drum.heartTime) - reportsAgo * reportMs),
  curCapacityPercent: Math.max(0, drum.capacityPercentage - reportsAgo),
  curVoltage: drum.curVoltage,
  judgeStatus: hasLowVoltage(drum) ? 2 : 1,
})

const readings = table<DrumReading & { id: string; oilId: string }>(() =>
  drums.rows
    .filter((drum) => drum.storeId)
    .flatMap((drum) =>
      Array.from({ length: 24 }, (_, at) => ({ id: `${drum.id}-${at}`, ...readingOf(drum, at) })),
    ),
)

/** Newest first. */
export const readingsOf = (drum: Drum) => readings.rows.filter(({ oilId }) => oilId === drum.id)

/**
 * The drum is updated first because `readingOf` takes time, level and voltage from it. The status
 * becomes online whatever it was before.
 */
export function report(drum: Drum, level: number, time = when()): void {
  Object.assign(drum, { status: online, capacityPercentage: level, heartTime: time })
  readings.add(readingOf(drum))
}

/** Returns all drums, after the reports that have fallen due. */
export function currentDrums(): Drum[] {
  for (const drum of drums.rows.filter(({ status }) => status === online)) {
    // Makes up one report for each missed half hour, stamped with the time it was due and not the
    // time of the call. After a last report at 10:00, a call at 11:10 adds 10:30 and 11:00 and
    // leaves 11:30 for later.
    for (let due = timeOf(drum.heartTime) + reportMs; due <= Date.now(); due += reportMs) {
      report(drum, Math.min(100, drum.capacityPercentage + 1), textOfTime(due))
    }
  }
  return drums.rows
}

export const labelled = (drum: Drum) => ({ ...drum, statusLabel: statusLabels[drum.status] })

export const drumsOf = (storeId: unknown) =>
  currentDrums().filter((drum) => drum.storeId === String(storeId))

/** Waste oil weighs 0.9 kg a litre. */
export const kilogramsIn = (list: readonly Drum[]) =>
  round(
    list.reduce((sum, drum) => sum + Number(drum.oilCapacity) * drum.capacityPercentage * 0.009, 0),
    2,
  )

export function bindDrums(storeId: string, list: unknown): void {
  const rows = ((list ?? []) as StoreOil[]).map((row) => ({ row, drum: drums.get(row.oilId) }))
  // Checks the whole list before the first change, so that a refusal leaves every drum as it was.
  for (const { drum } of rows) {
    if (drum.status === voided) refuse(`电板${drum.oilSn}已作废`)
    if (drum.storeId && drum.storeId !== storeId) refuse(`油桶${drum.oilSn}已绑定其他门店`)
  }
  for (const { row, drum } of rows) {
    // A drum new to the store starts at 0; one that is already there keeps its level. Drums of the
    // store that are missing from the list stay bound.
    if (!drum.storeId) report(drum, 0)
    Object.assign(drum, { storeId, remark: row.remark, oilPositionList: row.oilPositionList })
  }
}

/**
 * Offline, so that `currentDrums` adds no more reports. The level and the readings stay.
 */
export function unbindDrum(drum: Drum): void {
  Object.assign(drum, { storeId: '', status: offline })
}

export function emptyDrumsOf(storeId: unknown): void {
  // An empty id would match each drum without a store, as theirs is "" too, and would bring boards
  // in stock online.
  if (storeId) for (const drum of drumsOf(storeId)) report(drum, 0)
}
