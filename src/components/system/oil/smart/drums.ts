import { type Board, type DrumStore, oilUntie, type Paged } from '@/api/oil/storeOilApi'
import type { DataReply } from '@/api/request'
import { send } from '@/composables/send'
import { showDialog } from '@/runtime/notices'
import { openPage, usePage } from '@/runtime/pages'
import { requestPermissions } from '@/runtime/permissions'
import { refreshPages } from '@/runtime/refreshPages'
import { onMapAPP } from '@/utils/common'
import { Role } from '@/utils/roles'
import { type Id, type Served, textOf } from '@/utils/serverData'

/** The roles that may unbind a drum. */
export const operatorRoles = [Role.oilCollector, Role.businessManager, Role.drumMaintainer]

export const emptyBoard = (): Board => ({ oilId: '', oilIemi: '', iccid: '', oilSn: '' })

export const drumPage = '/pages/system/socialSources/driver/oil/oilDetails'

export const openDrum = (id: Id | null | undefined) => openPage(drumPage, { id })

export const collectAt = ({ unitCode }: Served<DrumStore>) =>
  openPage('/pages/system/socialSources/driver/oilRegise', { unitCode })

export async function driveTo(store: Served<DrumStore>): Promise<void> {
  const { latitude, longitude, companyName: name, address } = store
  if (await requestPermissions(['location'])) await onMapAPP({ latitude, longitude, name, address })
}

/** Turns a record that holds a page of rows into a list reply; the record is its `head`. */
export async function withRows<H, T>(
  request: Promise<DataReply<H | null>>,
  pageOf: (head: H) => { [K in keyof Paged<T>]?: Paged<T>[K] | null } | null | undefined,
) {
  const { code, data } = await request
  const page = data ? pageOf(data) : undefined
  return { code, head: data ?? undefined, rows: page?.rows ?? null, total: page?.total ?? null }
}

/** Returns a function that unbinds a drum. Its page reloads by itself after a success. */
export function useUnbinding() {
  const page = usePage()

  return async function unbind(oilId: Id | null | undefined): Promise<boolean> {
    const { confirm } = await showDialog({
      title: '提示',
      text: '系统将会解除油桶与门店绑定关系，该操作不可撤销，请确定是否继续？',
    })
    if (!confirm) return false
    const reply = await send(() => oilUntie(textOf(oilId)), {
      loading: '正在提交中...',
      done: '解除成功！',
      failed: '解除失败',
    })
    if (reply) refreshPages(page)
    return !!reply
  }
}
