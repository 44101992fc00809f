/*
 * Checks the shift from satellite to map coordinates against fixed pairs to six decimals, and that
 * the way back ends where it began.
 */
import { expect, test } from 'vitest'
import { fromSatellite, toSatellite } from './coordinates'

// Tokyo, at 139.65 east, lies beyond the 137.8347 limit, so both directions leave it unchanged.
test.each([
  ['Shanghai', 31.1774276, 121.5272106, 31.1753039, 121.5315418],
  ['Shenzhen', 22.543847, 113.912316, 22.5407961, 113.9171764],
  ['Beijing', 39.911954, 116.377817, 39.9133454, 116.3840472],
  ['Tokyo', 35.6762, 139.6503, 35.6762, 139.6503],
])('a place in %s on Chinese maps, and back', (_, latitude, longitude, mapLatitude, mapLongitude) => {
  const place = fromSatellite({ latitude, longitude })
  expect(place.latitude).toBeCloseTo(mapLatitude, 6)
  expect(place.longitude).toBeCloseTo(mapLongitude, 6)
  expect(toSatellite(place).latitude).toBeCloseTo(latitude, 6)
  expect(toSatellite(place).longitude).toBeCloseTo(longitude, 6)
})
