/*
 * Lets users read and change their own account record. The routes work directly on the user object
 * that comes with the call, so no account is looked up by id. Saving the bank card additionally
 * requires the posted id and name to match that user.
 */
import { extname } from 'node:path'
import type { Api } from '../core/api'
import { pick, refuse } from '../core/engine'
import { keepFile } from '../core/files'
import type { Account } from '../records/accounts'

/**
 * Eleven digits with a leading 1, without spaces or a country prefix.
 */
const isPhone = (text: unknown) => /^1\d{10}$/.test(String(text))

/** A user's own profile, avatar and bank card. */
export default function profileArea(api: Api): void {
  api.get('/system/user/profile', ({ user: { id, nickName, phonenumber, email, sex } }) => ({
    userId: id,
    nickName,
    phonenumber,
    email,
    sex,
  }))

  api.put('/system/user/profile', ({ user, body }) => {
    if (!body['nickName']) refuse('用户昵称不能为空')
    if (!isPhone(body['phonenumber'])) refuse('手机号格式错误')
    const fields = ['nickName', 'phonenumber', 'email', 'sex'] as const
    Object.assign(user, pick<Account, (typeof fields)[number]>(body, fields))
  })

  api.post('/system/user/profile/avatar', async ({ user, file }) => {
    const { name, type, data } = await file()
    // The type is checked before keepFile runs, so a refused upload is not kept.
    if (!type.startsWith('image/')) refuse('请上传图片')
    user.avatar = keepFile(data, type, extname(name))
    return { imgUrl: user.avatar }
  })

  api.put('/system/user', ({ user, body }) => {
    if (body['userId'] !== user.id) refuse('当前操作没有权限', 403)
    const fields = ['bankCard', 'openBank', 'cardNum', 'phonenumber'] as const
    if (fields.some((field) => !body[field])) refuse('请完善银行卡信息')
    // The name is only compared: it is not among the fields, so this route leaves it unchanged.
    if (body['nickName'] !== user.nickName) refuse('真实姓名与账号姓名不一致')
    Object.assign(user, pick<Account, (typeof fields)[number]>(body, fields))
  })
}
