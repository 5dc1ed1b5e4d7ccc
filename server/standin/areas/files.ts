import { extname } from 'node:path'
import type { Api } from '../api'
import { keepFile } from '../files'

export default function files(api: Api): void {
  // Before a log-in, a registration sends its photos without a token.
  api.post(
    '/system/oss/upload',
    async ({ file, origin }) => {
      const { name, type, data } = await file()
      return { url: origin + keepFile(data, type, extname(name)), fileName: name }
    },
    { isOpen: true },
  )
}
