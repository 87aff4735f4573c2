export { load } from './package';
export { initRpc as init } from './pushes';
