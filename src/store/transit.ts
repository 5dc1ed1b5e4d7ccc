import { reactive } from 'vue'

/** No page uses this store: the transit forms keep their own state. */
export const transitStore = reactive({
  allWeight: 0,
  wasteName: '',
  optWeight: 0,
  optDataList: [] as unknown[],
  setTransitInfo() {},
})
