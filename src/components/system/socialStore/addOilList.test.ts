import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import AddOilList from './addOilList.vue'
import { emptyDrum } from './storeForm'

it('tells its parent which drum gets pictures, and accepts a new list', async () => {
  const pictured = { ...emptyDrum(), oilPositionList: [{ position: '/files/1.png' }] }
  const view = mount(AddOilList, { props: { list: [emptyDrum(), pictured] } })
  await view.findAll('.photo-add')[1]!.trigger('click')
  await view.find('.photo-view').trigger('click')
  view.vm.setOilPicture([pictured])
  expect(view.emitted()).toMatchObject({
    openAuth: [['WRITE_EXTERNAL_STORAGE', 'oil']],
    oilItemClick: [[1]],
    showImg: [['/files/1.png']],
    getAddOilList: [[[pictured]]],
  })
})
