export type HttpResult =
  { kind: 'done'; status: number; text: string } | { kind: 'timeout' } | { kind: 'error' };

/** Requests of the page. None rejects, and any status is an answer that the caller judges. */
export class HttpClient {
  static get(url: string, headers: Record<string, string> = {}, timeoutMs = 15_000): Promise<HttpResult> {
    return transport(url, headers, timeoutMs);
  }
}

let transport: typeof HttpClient.get = fetchText;

/** Mini-game hosts have requests of their own. */
export function setHttpTransport(get: typeof HttpClient.get): void {
  transport = get;
}

async function fetchText(
  url: string,
  headers?: Record<string, string>,
  timeoutMs?: number,
): Promise<HttpResult> {
  const timeout = new AbortController();
  const timer = setTimeout(() => timeout.abort(), timeoutMs);
  try {
    const response = await fetch(url, { headers, signal: timeout.signal });
    return { kind: 'done', status: response.status, text: await response.text() };
  } catch {
    return { kind: timeout.signal.aborted ? 'timeout' : 'error' };
  } finally {
    clearTimeout(timer);
  }
}

/** "a=1&b=2" with names and values encoded. */
export function encodeQuery(values: Record<string, string | number>): string {
  return Object.entries(values)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
    .join('&');
}

/** Reads the part of an address after "?", which may stand before it. */
export function decodeQuery(text: string): Record<string, string> {
  const pairs = text.replace(/^\?/, '').split('&').filter(Boolean);
  return Object.fromEntries(
    pairs.map(pair => {
      const [name, ...value] = pair.split('=');
      return [decodeValue(name), decodeValue(value.join('='))];
    }),
  );
}

/** Text that was not encoded properly stays as it is. */
export function decodeValue(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
