import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Plugin } from 'vite';

/** Answers the client's server list: the host that the page was asked from, and the port of this run's game server. */
function serverList(gamePort: number) {
  return (request: IncomingMessage, response: ServerResponse, next: () => void): void => {
    if (!/\/res\/serverlist_debug(\.\w+)?\.json/.test(request.url ?? '')) {
      next();
      return;
    }
    const host = new URL(`http://${request.headers.host}`).hostname;
    const server = { host, port: gamePort, wsshost: host, wssport: gamePort };
    response.setHeader('Content-Type', 'application/json');
    response.end(JSON.stringify({ status: 0, message: '', version: '1', servers: [server] }));
  };
}

/** Lets a page served by Vite, in development or as a preview of the build, find the game server of this run. */
export function gameServerPlugin(gamePort: number): Plugin {
  return {
    name: 'game-server',
    configureServer: server => void server.middlewares.use(serverList(gamePort)),
    configurePreviewServer: server => void server.middlewares.use(serverList(gamePort)),
  };
}
