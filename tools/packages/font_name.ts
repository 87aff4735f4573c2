// Gives a font file another name. Mini-game hosts know a font by the name in its file, the client by its path.

const tableAlignment = 4;
/** Windows, Unicode, English: the names that every system reads. */
const platform = [3, 1, 0x409];

function padded(bytes: Buffer): Buffer {
  return Buffer.concat([bytes, Buffer.alloc(-bytes.length & (tableAlignment - 1))]);
}

/** The sum of all 32-bit numbers, as font files want it. */
function checksum(bytes: Buffer): number {
  let sum = 0;
  for (let at = 0; at < bytes.length; at += 4) sum = (sum + bytes.readUInt32BE(at)) >>> 0;
  return sum;
}

function createNameTable(family: string): Buffer {
  // Family, style, unique name, full name, technical name.
  const names = new Map([
    [1, family],
    [2, 'Regular'],
    [3, family],
    [4, family],
    [6, family],
  ]);
  const header = [0, names.size, 6 + names.size * 12];
  const texts: Buffer[] = [];
  let offset = 0;
  for (const [id, name] of names) {
    const text = Buffer.from(name, 'utf16le').swap16();
    header.push(...platform, id, text.length, offset);
    texts.push(text);
    offset += text.length;
  }
  const numbers = Buffer.alloc(header.length * 2);
  header.forEach((value, index) => {
    numbers.writeUInt16BE(value, index * 2);
  });
  return Buffer.concat([numbers, ...texts]);
}

/** Takes an unpacked font. The new names stand at its end, and its directory points there. */
export function renameFont(font: Buffer, family: string): Buffer {
  const names = createNameTable(family);
  const start = padded(font);
  const renamed = Buffer.concat([start, padded(names)]);
  let head = 0;
  for (let index = 0; index < renamed.readUInt16BE(4); index++) {
    const entry = 12 + index * 16;
    const tag = renamed.toString('latin1', entry, entry + 4);
    if (tag === 'head') head = renamed.readUInt32BE(entry + 8);
    if (tag !== 'name') continue;
    renamed.writeUInt32BE(checksum(padded(names)), entry + 4);
    renamed.writeUInt32BE(start.length, entry + 8);
    renamed.writeUInt32BE(names.length, entry + 12);
  }
  // The whole file has to come to this sum.
  const adjustment = head + 8;
  renamed.writeUInt32BE(0, adjustment);
  renamed.writeUInt32BE((0xb1b0afba - checksum(renamed)) >>> 0, adjustment);
  return renamed;
}
