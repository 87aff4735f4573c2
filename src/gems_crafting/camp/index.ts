import { initRpc } from './pushes';

export { load } from './package';

export function init(): void {
  initRpc();
}
