import { reactive } from 'vue'

/** State shared between transit forms. */
export const transitStore = reactive({
  allWeight: 0,
  wasteName: '',
  optWeight: 0,
  optDataList: [] as unknown[],
  setTransitInfo() {},
})
