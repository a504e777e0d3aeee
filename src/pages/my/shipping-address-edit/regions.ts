import { areaList } from '@vant/area-data'

export interface Region {
  text: string
  /** Six digits: two for the province, two for the city and two for the district. */
  value: string
  children?: Region[]
}

/** The table's keys are in ascending order, as all whole numbers are. */
const listOf = (names: Record<string, string>) =>
  Object.entries(names).map(([value, text]): Region => ({ text, value, children: [] }))

/** Hangs each region under the one whose code begins alike. */
function hang(parents: Region[], regions: Region[], digits: number) {
  const byCode = new Map(parents.map(parent => [parent.value.slice(0, digits), parent]))
  for (const region of regions) byCode.get(region.value.slice(0, digits))?.children!.push(region)
}

function treeOf({ province_list, city_list, county_list }: typeof areaList) {
  const [provinces, cities, districts] = [province_list, city_list, county_list].map(listOf) as [
    Region[],
    Region[],
    Region[],
  ]
  hang(provinces, cities, 2)
  hang(cities, districts, 4)
  for (const district of districts) delete district.children
  return provinces
}

export const regions = treeOf(areaList)
