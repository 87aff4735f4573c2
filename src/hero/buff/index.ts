export { initRpc as init } from './pushes';
