/** Fills "{0}", "{1}", ... with the values; a hole without a value stays as it stands. */
export function format(pattern: string, ...values: unknown[]): string {
  return pattern.replace(/\{(\d+)\}/g, (hole, index) =>
    Number(index) < values.length ? String(values[index] ?? '') : hole,
  );
}

/** -1234567 becomes "-1,234,567". */
export function thousands(value: number): string {
  const [whole, fraction] = String(value).split('.');
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, ',');
  return fraction === undefined ? grouped : `${grouped}.${fraction}`;
}

/** With so many decimals, or none when all of them are 0: 7 stands beside 7.25. */
export function decimal(value: number, places: number): string {
  const digits = value.toFixed(places);
  return Number.isInteger(Number(digits)) ? String(Number(digits)) : digits;
}

/**
 * Counts a value in the largest unit that leaves less than `step` of it; a value that rounds up to `step` is
 * one of the next unit. Each unit is `step` times the one before.
 */
function inUnits(value: number, step: number, units: readonly string[], decimals: number): [string, string] {
  let rest = value;
  let index = 0;
  while (index < units.length - 1 && Math.abs(Number(rest.toFixed(decimals))) >= step) {
    rest /= step;
    index++;
  }
  return [rest.toFixed(decimals), units[index]];
}

/** "9999", "1.2万", "3.4亿", "5.6万亿". `trim` drops a closing ".0". */
export function bigNumber(value: number, trim: boolean, decimals = 1): string {
  const [digits, unit] = inUnits(value, 10_000, ['', '万', '亿', '万亿'], decimals);
  return (trim || unit === '' ? String(Number(digits)) : digits) + unit;
}

/** "512B", "1.5KB", "12.3MB". */
export function byteSize(bytes: number): string {
  const [digits, unit] = inUnits(bytes, 1024, ['B', 'KB', 'MB', 'GB'], 1);
  return Number(digits) + unit;
}

function pad2(value: number): string {
  return String(value).padStart(2, '0');
}

/**
 * "hms": 01:02:03, with more than 99 hours where needed. "dhms": the same, with "2天" before it when there
 * are days. "dhm": 2天3小时5分. "brief": the two largest units that are not 0.
 */
export function duration(seconds: number, style: 'hms' | 'dhm' | 'dhms' | 'brief'): string {
  const total = Math.max(0, Math.floor(seconds)) || 0;
  const days = Math.floor(total / 86_400);
  const hours = Math.floor(total / 3600);
  const clockText = (h: number) => [h, Math.floor(total / 60) % 60, total % 60].map(pad2).join(':');
  if (style === 'hms') return clockText(hours);
  if (style === 'dhms') return (days > 0 ? `${days}天` : '') + clockText(hours % 24);
  return unitText(total, style);
}

function unitText(total: number, style: 'dhm' | 'brief'): string {
  const parts: [number, string][] = [
    [Math.floor(total / 86_400), '天'],
    [Math.floor(total / 3600) % 24, '小时'],
    [Math.floor(total / 60) % 60, '分'],
    [total % 60, '秒'],
  ];
  const first = parts.findIndex(([count]) => count > 0);
  const shown =
    style === 'dhm'
      ? parts.slice(first < 0 ? 2 : Math.min(first, 2), 3)
      : parts.filter(([count]) => count > 0).slice(0, 2);
  return shown.map(part => part.join('')).join('') || '0秒';
}

/**
 * Fills "{0}", "{1}", ... with year, month, day, hour, minute and second in local time, or from the month on.
 * `seconds` counts from 1970.
 */
export function dateText(pattern: string, seconds: number, first: 'year' | 'month' = 'year'): string {
  const date = new Date(seconds * 1000);
  const parts = [
    date.getMonth() + 1,
    date.getDate(),
    date.getHours(),
    date.getMinutes(),
    date.getSeconds(),
  ].map(pad2);
  return first === 'year' ? format(pattern, date.getFullYear(), ...parts) : format(pattern, ...parts);
}

const fullWidth =
  /[\u1100-\u115f\u2e80-\ua4cf\uac00-\ud7a3\uf900-\ufaff\ufe30-\ufe6f\uff00-\uff60\uffe0-\uffe6]/;

/** Full-width characters and emoji take the room of two others. */
function widthOf(character: string): number {
  return character.length > 1 || fullWidth.test(character) ? 2 : 1;
}

/** Cuts a text that is wider than `limit` and closes it with "…". */
export function shorten(text: string, limit: number): string {
  let width = 0;
  let kept = '';
  for (const character of text) {
    width += widthOf(character);
    if (width > limit) return `${kept}…`;
    kept += character;
  }
  return text;
}

/** Only a text made wholly of digits is the id of another text. */
export function isTextId(text: string): boolean {
  return /^\d+$/.test(text);
}
