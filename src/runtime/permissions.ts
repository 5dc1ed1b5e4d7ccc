import { shallowRef } from 'vue'
import { showDialog } from './notices'
import { hasDesk, type Permission, systemInfo, thePhone } from './phone'

interface Explanation {
  title: string
  text: string
  refused: string
}

const explanations: Record<Permission, Explanation> = {
  storage: {
    title: '“Tolmara”对存储空间/照片权限申请说明：',
    text: '便于您使用该功能上传您的照片/图片/视频及用于更换头像、上传相关功能图片、保存相册、下载文件等场景中读取和写入相册和文件内容。',
    refused: '未授权开启存储空间/照片权限，立即去设置开启？',
  },
  location: {
    title: '“Tolmara”对地理位置权限申请说明：',
    text: '便于应用程序可以提供基于位置的服务、定位导航、附近搜索等功能。',
    refused: '未授权开启地理位置权限，立即去设置开启？',
  },
  camera: {
    title: '“Tolmara”对相机/摄像头权限申请说明：',
    text: '便于您使用该功能拍照上传您的照片/视频及用于更换头像、上传相关功能图片、保存相册、下载文件等场景中使用。',
    refused: '未授权开启对相机/摄像头权限，立即去设置开启？',
  },
  microphone: {
    title: '“Tolmara”对麦克风权限申请说明：',
    text: '便于您使用该功能进行录音、语音通话、发布语音、与客服语音沟通等场景中使用。',
    refused: '未授权开启麦克风权限，立即去设置开启？',
  },
  phone: {
    title: '“Tolmara”对拨打/管理电话权限申请说明：',
    text: '便于您使用该功能联系门店等场景下使用。',
    refused: '未授权开启拨打/管理电话权限，立即去设置开启？',
  },
}

/** The explanation shown while the system permission prompt is open. */
export const explained = shallowRef<{ title: string; text: string; close: () => void }>()

/**
 * Explains and requests each permission in turn; returns true when all are granted. A permanently
 * denied permission leads to the settings. iOS shows the reason in its own prompt and needs no
 * permission for calls.
 */
export async function requestPermissions(permissions: readonly Permission[]): Promise<boolean> {
  const phone = await thePhone()
  const isIOS = systemInfo().osName === 'iOS'
  for (const name of permissions) {
    if (isIOS && name === 'phone') continue
    const before = await phone.permission(name).catch(() => 'ask')
    if (before === 'granted') continue
    const { title, text, refused } = explanations[name]
    const own = { title, text, close: () => void setTimeout(close, 300) }
    const close = () => {
      if (explained.value === own) explained.value = undefined
    }
    if (!isIOS && before !== 'forever') explained.value = own
    const state = await phone.requestPermission(name).finally(close)
    if (state === 'granted' || state === 'off') continue
    if (state === 'forever') {
      const { confirm } = await showDialog({
        title: '温馨提示',
        text: refused,
        confirmText: '去设置',
        confirmColor: '#000',
        cancelColor: '#666',
      })
      if (confirm) await phone.openSettings()
    }
    return false
  }
  return true
}

/**
 * Requests what a native app needs before the phone shows a chooser for files, pictures or devices.
 * A browser needs nothing: it hands over to the phone's camera app or shows a chooser of its own.
 */
export const requestChooserPermissions = async (permissions: readonly Permission[]) =>
  !hasDesk() || requestPermissions(permissions)
