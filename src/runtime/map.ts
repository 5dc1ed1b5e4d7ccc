import * as leaflet from 'leaflet'
import { arrowHeads, type LngLat } from './track'
import 'leaflet/dist/leaflet.css'
import './map.css'

export type { LngLat }

/** The pictures in `mapIcons/`. */
export type MapIcon = 'pin' | 'start' | 'end' | 'truck' | 'hazardTruck'

export interface MapMarker {
  at: LngLat
  icon?: MapIcon | undefined
  /** Degrees from north; the icon is rotated by it. */
  heading?: number | undefined
  /** Accessible name of the marker. */
  name?: string | undefined
}

export interface MapLine {
  path: readonly LngLat[]
  tone?: 'info' | 'theme' | 'warn'
  hasArrows?: boolean
}

const toMap = ([longitude, latitude]: LngLat) => leaflet.latLng(latitude, longitude)

const iconOf = ({ icon = 'pin' }: MapMarker) =>
  leaflet.divIcon({
    className: `map-icon is-${icon}`,
    iconSize: [34, 34],
    iconAnchor: icon === 'pin' ? [17, 32] : [17, 17],
  })

/** A marker that can be turned, and is cheap enough to come in hundreds or move in every frame. */
class Marker extends leaflet.Marker {
  constructor(private shown: MapMarker) {
    super(toMap(shown.at), {
      icon: iconOf(shown),
      title: shown.name ?? '',
      keyboard: Boolean(shown.name),
    })
  }

  show(next: MapMarker): void {
    const before = this.shown
    this.shown = next
    if (next.icon !== before.icon) this.setIcon(iconOf(next))
    if (next.name !== before.name) this.getElement()?.setAttribute('title', next.name ?? '')
    this.setLatLng(toMap(next.at))
  }

  /**
   * Replaces Leaflet's placing, whose 3D transform gives each marker a graphics layer and whose
   * z-index repaints the map on every move. Only a vehicle under way gets a layer here.
   */
  _setPos({ x, y }: leaflet.Point): void {
    const { style } = this.getElement()!
    const { heading } = this.shown
    style.transform = `translate(${x}px, ${y}px) rotate(${heading ?? 0}deg)`
    style.willChange = heading === undefined ? '' : 'transform'
  }
}

/** A placeholder street grid for installations without map tiles. */
const Grid = leaflet.GridLayer.extend({
  createTile: () => Object.assign(document.createElement('div'), { className: 'map-grid' }),
}) as unknown as new () => leaflet.GridLayer

export interface MapOptions {
  /** Address of the base map's tiles with {x}, {y} and {z}; without one a grid is drawn. */
  tiles: string
  center: LngLat
  zoom: number
  /** Zooming keeps the centre, which is the place under a fixed pin. A double tap does nothing. */
  isPinned: boolean
  onMarker: (index: number) => void
  onInfoClosed: () => void
  /** Called when panning or zooming has ended. */
  onMove: (center: LngLat) => void
}

/** A map on its own element, whose size it follows. */
export class MapDrawing {
  private readonly map: leaflet.Map
  private readonly observer: ResizeObserver
  private lines: { line: leaflet.Polyline; path: readonly LngLat[] }[] = []
  private markers: Marker[] = []
  /** `pixels` is the path at zoom 0, projected once because it can have thousands of points. */
  private arrows: { path: readonly LngLat[]; pixels: leaflet.Point[]; heads: leaflet.Polyline }[] =
    []
  private popup: leaflet.Popup | undefined
  private isByHand = false
  /** The centre before a zoom. */
  private pin: leaflet.LatLng
  private isGoing = false
  /** True while the view is the one that `fit` chose; it is then fitted again on a resize. */
  private isFitted = false
  private hasSize = false
  /** The view change to apply once the element has a size. */
  private view = () => {}

  constructor(
    element: HTMLElement,
    private readonly options: MapOptions,
  ) {
    this.pin = toMap(options.center)
    this.map = leaflet.map(element, {
      attributionControl: false,
      zoomControl: false,
      center: toMap(options.center),
      zoom: options.zoom,
      maxZoom: 18,
      minZoom: 4,
      ...(options.isPinned && {
        doubleClickZoom: false,
        touchZoom: 'center',
        scrollWheelZoom: 'center',
      }),
    })
    leaflet.control
      .zoom({ position: 'bottomright', zoomInTitle: '放大', zoomOutTitle: '缩小' })
      .addTo(this.map)
    const base = options.tiles ? leaflet.tileLayer(options.tiles, { maxZoom: 18 }) : new Grid()
    this.map.addLayer(base)
    this.map.on('zoomend', () => this.drawArrows())
    if (options.isPinned) {
      // Leaflet rounds the centre of each pinch to a pixel, which is much when it is zoomed out.
      const exactly = { reset: true, animate: false }
      this.map.on('zoomstart', () => {
        // A drag that becomes a pinch counts, but not the slip of the first finger.
        const center = this.map.getCenter()
        const [from, to] = [this.pin, center].map((at) => this.map.latLngToContainerPoint(at))
        if (from!.distanceTo(to!) > 30) this.pin = center
      })
      this.map.on('zoomend', () => {
        if (!this.isGoing) this.map.setView(this.pin, this.map.getZoom(), exactly)
      })
    }
    this.map.on('moveend', () => {
      this.pin = this.map.getCenter()
      options.onMove([this.pin.lng, this.pin.lat])
    })
    for (const touch of ['dragstart', 'dblclick']) this.map.on(touch, () => (this.isByHand = true))
    // The zoom buttons and a pinch have no event of their own.
    this.map.on('zoomstart', () => (this.isByHand ||= this.isFitted))
    this.map.on('movestart', () => (this.isFitted = false))
    element.addEventListener('wheel', () => (this.isByHand = true), { passive: true })

    this.observer = new ResizeObserver(() => {
      if (!element.clientWidth || !element.clientHeight) return
      this.map.invalidateSize({ animate: false, pan: this.hasSize })
      if (!this.hasSize || this.isFitted) this.view()
      this.hasSize = true
    })
    this.observer.observe(element)
  }

  /** Markers are matched by index, so that an existing one moves instead of being rebuilt. */
  setMarkers(markers: readonly MapMarker[]): void {
    for (const marker of this.markers.splice(markers.length)) marker.remove()
    markers.forEach((next, index) => {
      const known = this.markers[index]
      if (known) return known.show(next)
      const marker = new Marker(next).on('click', () => this.options.onMarker(index))
      this.markers.push(marker.addTo(this.map))
    })
  }

  /** A line is redrawn only when its `path` is another array. */
  setLines(lines: readonly MapLine[]): void {
    for (const { line } of this.lines.splice(lines.length)) line.remove()
    lines.forEach(({ path, tone = 'info' }, index) => {
      const known = this.lines[index]
      if (!known) {
        const style = { className: `map-line is-${tone}`, weight: 6, interactive: false }
        this.lines.push({ line: leaflet.polyline(path.map(toMap), style).addTo(this.map), path })
      } else if (known.path !== path) {
        known.path = path
        known.line.setLatLngs(path.map(toMap))
      }
    })
    const paths = lines.filter((line) => line.hasArrows).map((line) => line.path)
    const isSame = paths.every((path, at) => path === this.arrows[at]?.path)
    if (isSame && paths.length === this.arrows.length) return
    for (const { heads } of this.arrows) heads.remove()
    this.arrows = paths.map((path) => ({
      path,
      pixels: path.map((at) => this.map.project(toMap(at), 0)),
      heads: leaflet
        .polyline([], { className: 'map-arrows', weight: 1.5, interactive: false })
        .addTo(this.map),
    }))
    this.drawArrows()
  }

  private drawArrows(): void {
    const scale = 2 ** this.map.getZoom()
    for (const { pixels, heads } of this.arrows) {
      heads.setLatLngs(
        arrowHeads(pixels.map((pixel) => pixel.multiplyBy(scale))).map((head) =>
          head.map(({ x, y }) => this.map.unproject(leaflet.point(x, y))),
        ),
      )
    }
  }

  /** Shows everything that is drawn. */
  fit(): void {
    this.isByHand = false
    this.show(() => {
      const bounds = leaflet.latLngBounds([
        ...this.markers.map((marker) => marker.getLatLng()),
        ...this.lines.flatMap(({ line }) => line.getLatLngs() as leaflet.LatLng[]),
      ])
      if (bounds.isValid()) {
        this.map.fitBounds(bounds, { padding: [36, 36], maxZoom: 15, animate: false })
        this.isFitted = true
      }
    })
  }

  /** True from the first time that the user moves the map, until it is fitted again. */
  get isMoved(): boolean {
    return this.isByHand
  }

  goTo(at: LngLat, zoom = this.map.getZoom()): void {
    this.isByHand = false
    this.show(() => {
      this.isGoing = true
      this.map.setView(toMap(at), zoom, this.options.isPinned ? { animate: false } : {})
      this.isGoing = false
    })
  }

  private show(view: () => void): void {
    this.view = () => {
      this.isFitted = false
      view()
    }
    if (this.hasSize) this.view()
  }

  /** Opens an info window and returns the element for its content. */
  openInfo(at: LngLat): HTMLElement {
    this.closeInfo()
    const element = document.createElement('div')
    const popup = leaflet.popup({
      content: element,
      className: 'map-info',
      closeButton: false,
      offset: [0, -14],
      minWidth: 220,
      maxWidth: 300,
      autoPanPadding: [16, 16],
    })
    popup.on('remove', () => {
      if (this.popup !== popup) return
      this.popup = undefined
      this.options.onInfoClosed()
    })
    this.popup = popup
    popup.setLatLng(toMap(at)).openOn(this.map)
    return element
  }

  /** Measures the info window again and pans it into view. */
  settleInfo(): void {
    this.popup?.update()
  }

  closeInfo(): void {
    const { popup } = this
    this.popup = undefined
    popup?.remove()
  }

  end(): void {
    this.observer.disconnect()
    this.popup = undefined
    this.map.remove()
  }
}
