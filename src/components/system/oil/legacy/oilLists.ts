import { getAgentList } from '@/api/oil/oilFullApi'
import type { OilPlace } from '@/api/oil/oilServer'
import { storedPictureAddress } from '@/api/upload'
import { footerTexts } from '@/components/common/list/footerTexts'
import { useOptions } from '@/composables/useSideRequest'
import { openMap } from '@/utils/common'
import { addressText } from '@/utils/divisions'

export const oilPages = '/pages/system/driver/oilManage'

/** The footer texts of `ListArea`. */
export const endLine = { contentText: { contentnomore: '没有更多了~' } }
export const loadMoreLine = { contentText: footerTexts }

export const blankUnitFilters = () => ({
  agent: '',
  companyID: '',
  companyName: '',
  datadata: '',
  region: [] as string[],
})
export type UnitFilters = ReturnType<typeof blankUnitFilters>

/** Replaces the picker's `region` with the three numeric codes that the oil server takes. */
export function withRegionCodes<F extends { region: readonly string[] }>({ region, ...rest }: F) {
  const code = (level: number) => Number(region[level]) || ''
  return { ...rest, provinceid: code(0), cityid: code(1), areaid: code(2) }
}

/** Joins the region's names and whatever follows them, such as a street. */
export const placeText = (place: Partial<OilPlace>, rest?: string) =>
  addressText(place.provinceid, place.cityid, place.areaid, rest)

/** The oil server has no coordinates, so the map app searches for the name. */
export const searchOnMap = (...parts: (string | null | undefined)[]) => openMap(parts.join(''))

export const oilPicture = (path: string | null | undefined) => storedPictureAddress(path, 'oil')

export const useAgents = () =>
  useOptions(getAgentList, (row) => ({ text: row.AgentName ?? '', value: row.AgentId ?? '' }))
    .options
