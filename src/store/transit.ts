import { reactive } from 'vue'

/** What a transit form would hand on. */
export const transitStore = reactive({
  allWeight: 0,
  wasteName: '',
  optWeight: 0,
  optDataList: [] as unknown[],
  setTransitInfo() {},
})
