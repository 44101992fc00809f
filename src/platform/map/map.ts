import { circleMarker, GridLayer, map as newMap, tileLayer } from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { fromSatellite, toSatellite, type Place } from '../coordinates'
import { mapSource } from '../map-source'

interface MapOptions {
  at: Place
  zoom: number
  /** The map can't be moved. */
  still?: boolean
  /** Tells whether pictures of the map can be fetched. */
  onPictures?: (there: boolean) => void
}

export type PhoneMap = ReturnType<typeof createMap>

const toMap = (place: Place): [number, number] => {
  const { latitude, longitude } = toSatellite(place)
  return [latitude, longitude]
}

/** Lines that move with the map, for where its pictures don't come. */
const lines = () =>
  new (class extends GridLayer {
    override createTile = () => Object.assign(document.createElement('div'), { className: 'map-lines' })
  })({ tileSize: 64 })

export function createMap(element: HTMLElement, { at, zoom, still = false, onPictures }: MapOptions) {
  const zoomable = !still && 'center'
  const map = newMap(element, {
    center: toMap(at),
    zoom,
    maxZoom: 20,
    zoomControl: false,
    dragging: !still,
    touchZoom: zoomable,
    scrollWheelZoom: zoomable,
    doubleClickZoom: zoomable,
    keyboard: !still,
  })
  map.attributionControl.setPrefix(false)
  lines().addTo(map)
  tileLayer(mapSource.tiles, { attribution: mapSource.credit, maxNativeZoom: 19, maxZoom: 20 })
    .on('tileload', () => onPictures?.(true))
    .on('tileerror', () => onPictures?.(false))
    .addTo(map)
  return {
    /** The place in the middle. */
    centre(): Place {
      const { lat, lng } = map.getCenter().wrap()
      const { latitude, longitude } = fromSatellite({ latitude: lat, longitude: lng })
      return { latitude: Number(latitude.toFixed(6)), longitude: Number(longitude.toFixed(6)) }
    },
    /** How far a place is from the middle, in m. */
    distance: (place: Place) => map.distance(map.getCenter(), toMap(place)),
    /** Whether a place is in the middle, to a pixel: a map that is resized moves by halves of one. */
    isCentre: (place: Place) =>
      map.latLngToContainerPoint(toMap(place)).distanceTo(map.getSize().divideBy(2)) < 2,
    show: (place: Place, nearer = map.getZoom()) => void map.setView(toMap(place), nearer),
    /** Puts a dot where the phone is. */
    mark: (place: Place) =>
      void circleMarker(toMap(place), { radius: 7, weight: 2, className: 'map-dot' }).addTo(map),
    /** Ends its gliding after a drag. */
    stop: () => void map.stop(),
    on: (event: 'dragstart' | 'moveend', listener: () => void) => void map.on(event, listener),
    remove: () => void map.remove(),
  }
}
