export { Control, callControl, controlOf } from './registry';
export * from './toolkit';
