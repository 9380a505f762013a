export { applyLayout } from './applyLayout';
export { computeLayout } from './computeLayout';
export type { LayoutInput, LayoutResult } from './layoutData';
export { layoutInWorker, wakeLayoutWorker } from './layoutInWorker';
export { layoutSettings, prepareLayout } from './prepareLayout';
