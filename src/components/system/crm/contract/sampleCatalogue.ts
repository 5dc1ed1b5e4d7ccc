/** Waste categories and codes for this folder's tests. */
export const catalogue = {
  categories: [
    { typeName: 'HW08', itemTypeId: '8' },
    { typeName: 'HW49', itemTypeId: '49' },
  ],
  codes: [
    { id: 'a', code: '900-214-08', typeName: 'HW08' },
    { id: 'b', code: '900-041-49', typeName: 'HW49' },
    { id: 'c', code: '900-047-49', typeName: 'HW49' },
  ],
}
