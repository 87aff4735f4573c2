import { initRpc } from './pushes';

export function init(): void {
  initRpc();
}
