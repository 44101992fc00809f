// Maps and addresses of China are drawn in GCJ-02, some 500 m off what satellites tell (WGS-84). The app and its
// server hold every place in GCJ-02.

export interface Place {
  latitude: number
  longitude: number
}

const AXIS = 6378245
const ECCENTRICITY = 0.00669342162296594323

const isInChina = ({ latitude, longitude }: Place) =>
  longitude > 72.004 && longitude < 137.8347 && latitude > 0.8293 && latitude < 55.8271

/**
 * Gives the offset in degrees to add to a place, not the shifted place. For the Shanghai place of
 * the test, x is 16.527 and y is -3.823, and the offset comes to about -0.00212 in latitude and
 * 0.00433 in longitude.
 */
function shift({ latitude, longitude }: Place): Place {
  const { PI, sin, cos, sqrt, abs } = Math
  const x = longitude - 105
  const y = latitude - 35
  const wave = (20 * sin(6 * x * PI) + 20 * sin(2 * x * PI)) * (2 / 3)
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * sqrt(abs(x)) +
    wave +
    (20 * sin(y * PI) + 40 * sin((y / 3) * PI)) * (2 / 3) +
    (160 * sin((y / 12) * PI) + 320 * sin((y * PI) / 30)) * (2 / 3)
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * sqrt(abs(x)) +
    wave +
    (20 * sin(x * PI) + 40 * sin((x / 3) * PI)) * (2 / 3) +
    (150 * sin((x / 12) * PI) + 300 * sin((x / 30) * PI)) * (2 / 3)
  const angle = (latitude / 180) * PI
  const bend = 1 - ECCENTRICITY * sin(angle) ** 2
  // The offsets are in metres up to here; dividing by the ellipsoid's radii at this latitude turns
  // them into degrees. The cosine is there because degrees of longitude get shorter away from the
  // equator.
  return {
    latitude: (north * 180) / (((AXIS * (1 - ECCENTRICITY)) / (bend * sqrt(bend))) * PI),
    longitude: (east * 180) / ((AXIS / sqrt(bend)) * cos(angle) * PI),
  }
}

export function fromSatellite(place: Place): Place {
  if (!isInChina(place)) return place
  const by = shift(place)
  return { latitude: place.latitude + by.latitude, longitude: place.longitude + by.longitude }
}

export function toSatellite(place: Place): Place {
  // Each round brings the guess some thousand times nearer.
  let guess = place
  for (let round = 0; round < 3; round++) {
    // The shift has no direct inverse, so the guess is shifted forward and corrected by how far
    // that misses the wanted place.
    const back = fromSatellite(guess)
    guess = {
      latitude: guess.latitude + place.latitude - back.latitude,
      longitude: guess.longitude + place.longitude - back.longitude,
    }
  }
  return guess
}
