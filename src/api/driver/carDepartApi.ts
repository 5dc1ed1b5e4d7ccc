// Transport drivers and collectors store the same record on the same endpoints.
export {
  carDepartInfo,
  getCarDepartInfo,
  getCarDepartLog,
  getCarDepartLogDetails,
} from '@/api/socialSources/socialSourceDriverApi'
