type Point = readonly [x: number, y: number]

/** Whether a point lies in a circle, its edge included; a circle without a radius holds nothing. */
export function pointInsideCircle(point: Point, centre: Point, radius: number): boolean {
  return radius !== 0 && (centre[0] - point[0]) ** 2 + (centre[1] - point[1]) ** 2 <= radius ** 2
}

const EARTH_RADIUS = 6378.137

/** The distance between two places in km, as text with two decimals. */
export function distance(
  latitude1: number,
  longitude1: number,
  latitude2: number,
  longitude2: number,
): string {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const a = radians(latitude1)
  const b = radians(latitude2)
  const root = Math.sqrt(
    Math.sin((a - b) / 2) ** 2 +
      Math.cos(a) * Math.cos(b) * Math.sin(radians(longitude1 - longitude2) / 2) ** 2,
  )
  const km = 2 * Math.asin(root) * EARTH_RADIUS
  return (Math.round(km * 10000) / 10000).toFixed(2)
}
