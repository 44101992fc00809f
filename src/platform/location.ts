import { startErrand } from './background'
import { phoneShell } from './bridge'
import { fromSatellite, toSatellite, type Place } from './coordinates'
import { openSheet } from './sheet'
import { getSystemInfoSync, openOutside } from './system'

export type { Place }

interface Position extends Place {
  /** How far off it may be, in m. */
  accuracy: number
}

export interface NamedPlace extends Place {
  name: string
  address: string
}

/** Where the phone is. Fails with a `code`: 1 not allowed, 2 not found, 3 not found in time. */
export function getLocation({ timeout = 5000 } = {}): Promise<Position> {
  return new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ ...fromSatellite(coords), accuracy: coords.accuracy }),
      reject,
      { enableHighAccuracy: true, timeout },
    ),
  )
}

/** Whether a failure of `getLocation` means that the user doesn't allow it. */
export const isLocationRefusal = (error: unknown): boolean =>
  (error as Partial<GeolocationPositionError>).code === 1

/** Whether the user lets the app know its position. Fails where the phone doesn't tell. */
export async function isLocationAllowed(): Promise<boolean> {
  const shell = phoneShell()
  if (shell?.isLocationAllowed) return shell.isLocationAllowed()
  return (await navigator.permissions.query({ name: 'geolocation' })).state === 'granted'
}

/**
 * Lets the user allow the location, and answers whether he has. A browser's settings can't be opened: it asks him
 * itself when the position is wanted, unless he has refused for good.
 */
export async function openLocationSettings(): Promise<boolean> {
  const shell = phoneShell()
  if (!shell?.openSettings)
    return getLocation().then(
      () => true,
      error => !isLocationRefusal(error),
    )
  startErrand()
  return shell
    .openSettings()
    .then(isLocationAllowed)
    .catch(() => false)
}

export interface PlaceChoice {
  /** Where the map opens; by default where the phone is. */
  at?: Place
  /** Tells name and address of a place, as far as they are known. */
  describe: (place: Place) => Promise<{ name?: string; address?: string } | undefined>
}

/** Lets the user choose a place on a map; nothing when he goes back. Pages use `choosePlace`, which finds names. */
export const chooseLocation = (choice: PlaceChoice) =>
  openSheet<NamedPlace>(() => import('./sheets/ChooseLocation.vue'), { ...choice })

/** Shows a place in the phone's map app. */
export function openLocation(place: Place & { name?: string; address?: string }): void {
  const shell = phoneShell()
  startErrand()
  if (shell?.openPlace) return shell.openPlace(place)
  const { latitude, longitude } = toSatellite(place)
  const name = encodeURIComponent(place.name || place.address || '')
  const addresses = {
    ios: `https://maps.apple.com/?ll=${place.latitude},${place.longitude}&q=${name}`,
    android: `geo:${latitude},${longitude}?q=${latitude},${longitude}(${name})`,
    other: `https://www.openstreetmap.org/?mlat=${latitude}&mlon=${longitude}#map=17/${latitude}/${longitude}`,
  }
  openOutside(addresses[getSystemInfoSync().platform])
}
