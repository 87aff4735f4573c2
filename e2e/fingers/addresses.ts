/*
 * Reads the JSON files of assets/ui once, when the module loads, and maps each item's address to
 * its package and name. With that map a fault report can name pictures in words.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from '../../tools/generators/generator';

interface Package {
  package: string;
  id: string;
  items: Record<string, { id: string }>;
}

const folder = join(root, 'assets/ui');
const names = new Map<string, string>();
for (const file of readdirSync(folder).filter(name => name.endsWith('.json'))) {
  const pack: Package = JSON.parse(readFileSync(join(folder, file), 'utf8'));
  for (const [name, { id }] of Object.entries(pack.items)) {
    names.set(`ui://${pack.id}${id}`, `${pack.package}/${name}`);
  }
}

/** Writes "home/main_panel" for the "ui://" address of that item. */
export function withNames(text: string): string {
  // An address that no package holds stays as it is.
  return text.replace(/ui:\/\/\w+/g, address => names.get(address) ?? address);
}
