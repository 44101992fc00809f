import { distance } from '../../src/utils/places'
import type { Api } from '../frame/api'
import * as read from '../frame/read'

// In place of a map service, the local server knows some landmarks of the demonstration companies' cities.
const landmarks: [latitude: number, longitude: number, name: string, address: string][] = [
  [31.23, 121.47, '示范品牌上海展厅', '上海市黄浦区黄陂北路227号'],
  [30.2995, 120.1062, '建材家居广场', '浙江省杭州市西湖区古墩路701号'],
  [30.2869, 120.1003, '文新生活广场', '浙江省杭州市西湖区文二西路300号'],
  [30.2665, 120.1337, '黄龙体育中心', '浙江省杭州市西湖区黄龙路1号'],
  [30.2712, 120.1636, '武林广场', '浙江省杭州市拱墅区体育场路'],
  [30.2465, 120.2101, '市民中心', '浙江省杭州市上城区解放东路18号'],
  [30.2084, 120.2119, '滨江区文化中心', '浙江省杭州市滨江区泰安路200号'],
]

/** Within this many km a place is the landmark, and within that many it is named after it. */
const AT = 0.1
const NEAR = 5

function describe(latitude: number, longitude: number): { formatted_addresses: string; address: string } {
  const { km, name, address } = landmarks
    .map(([north, east, name, address]) => ({
      km: Number(distance(latitude, longitude, north, east)),
      name,
      address,
    }))
    .reduce((nearest, other) => (other.km < nearest.km ? other : nearest))
  if (km <= AT) return { formatted_addresses: name, address }
  if (km <= NEAR) return { formatted_addresses: `${name}附近`, address: `${address}附近` }
  const north = `${latitude < 0 ? '南纬' : '北纬'}${Math.abs(latitude).toFixed(4)}°`
  const east = `${longitude < 0 ? '西经' : '东经'}${Math.abs(longitude).toFixed(4)}°`
  return { formatted_addresses: '地图上的位置', address: `${north} ${east}` }
}

export default (api: Api): void => {
  api.get(
    '/manage/clock/related/getReverseAddress',
    'any member',
    { latitude: read.decimal(-90, 90).required(), longitude: read.decimal(-180, 180).required() },
    ({ latitude, longitude }) => describe(latitude, longitude),
  )
}
