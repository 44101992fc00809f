/** Where maps come from. The pictures are drawn in WGS-84; the app sets the source of its build when it starts. */
export const mapSource = { tiles: '', credit: '' }
