import type { MiniGameSystemInfo } from '../../engine/host';

/** Phones with a notch whose hosts do not tell of it. */
const notchedModels = [
  'iPhone X',
  'PAR-AL00',
  'MI 8',
  'ONEPLUS A6000',
  'COL-AL10',
  'EML-AL00',
  'PACM00',
  'vivo X21A',
  'vivo Y85A',
  'V1914A',
  'PBAM00',
  'LYA_AL10',
];
const USUAL_NOTCH_MARGIN = 48;

/** Twice the height of the notch, in design units. `scale` is the host's units for one of them. */
export function topMarginOf(info: MiniGameSystemInfo, scale: number, landscape: boolean): number {
  const safe = landscape ? info.safeArea?.left : info.safeArea?.top;
  const notch = safe === undefined ? (info.navbarPosition?.marginTop ?? -1) : safe / scale;
  if (notch >= 0) return 2 * notch;
  return notchedModels.some(name => info.model.includes(name)) ? USUAL_NOTCH_MARGIN : 0;
}
