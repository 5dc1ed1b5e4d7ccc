/** The producer's side of the weighbridge tickets. */
export { getWeightListCfGetList, putWeightListCfEdit } from './weightListApi'
