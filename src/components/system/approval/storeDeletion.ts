/** The states of a request to delete a store; any other has no text. */
export const deletionStates = [
  { value: 'DSP', text: '待审批' },
  { value: 'YBH', text: '已驳回' },
  { value: 'YTG', text: '已同意' },
]

/** Drivers know each other by their given names. */
export const nameBadge = (name?: string | null) => name?.slice(-2) ?? ''
