export { Control, callControl, controlOf } from './registry';
