import { getStored, removeStored, setStored } from '@/runtime/storage'

/** The two keys of a session. An empty token counts as none. */
export const getToken = () => getStored<string>('App-Token') || ''
export const setToken = (token: string) => setStored('App-Token', token)
export const removeToken = () => removeStored('App-Token')

export const getClientId = () => getStored<string>('clientId') ?? ''
export const setClientId = (clientId: string) => setStored('clientId', clientId)
