import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

// Light: this server guards no real accounts, and tests log in often.
const cost = { N: 1024, r: 8, p: 1 };
const hash = (password: string, salt: Buffer): Buffer => scryptSync(password, salt, 32, cost);

/** What is stored in place of a password. */
export function sealPassword(password: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${hash(password, salt).toString('hex')}`;
}

export function matchesPassword(password: string, sealed: string): boolean {
  const [salt = '', expected = ''] = sealed.split(':').map(part => Buffer.from(part, 'hex'));
  const actual = hash(password, Buffer.from(salt));
  return actual.length === expected.length && timingSafeEqual(actual, Buffer.from(expected));
}
