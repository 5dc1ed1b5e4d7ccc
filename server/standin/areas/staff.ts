import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import type { StandinServers } from '../core/origins'

export default function staffArea(_api: Api, _desk: Desk, { files }: StandinServers): void {
  files.get<{ Querystring: { caption?: string } }>('/files/document.svg', ({ query }, reply) => {
    const caption = (query.caption ?? '').replace(/[^\p{L}\p{N}]/gu, '')
    return reply
      .type('image/svg+xml')
      .send(
        `<svg xmlns="http://www.w3.org/2000/svg" width="428" height="270"><rect width="428" height="270" rx="14" fill="#e3edf5"/><path d="M40 150h220M40 185h300M40 220h160" stroke="#b4c6d6" stroke-width="12"/><text x="40" y="95" font-size="44" fill="#3c566e">${caption}</text></svg>`,
      )
  })
}
