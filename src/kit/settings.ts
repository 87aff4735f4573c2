const fonts = new Map<string, unknown>();

/** What the launch may change about all screens. */
export const settings = {
  /** How far beyond its edge a list must be pulled for "pullHeader" and "pullFooter". */
  listDragReleaseTriggerSensitivity: 40,
  /** How much sharper than the design size texts are drawn; measures stay the same. */
  labelFontSizeScale: 1,
  /** How much of a frame building in steps may take. */
  asyncFrameSeconds: 1 / 60,
  /** What is left of a released list's speed after a second. */
  scrollDeceleration: 0.193,
  modalLayerColor: 0x000000,
  modalLayerAlpha: 119 / 255,
  defaultFont: 'sans-serif',

  registerFont(name: string, font?: unknown): void {
    fonts.set(name, font ?? name);
  },

  getFontByName(name: string): unknown {
    return fonts.get(name);
  },
};
