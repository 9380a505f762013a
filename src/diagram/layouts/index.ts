export { applyLayout } from './applyLayout';
export { computeLayout } from './computeLayout';
export type { LayoutInput, LayoutResult } from './layoutData';
export { layoutInWorker } from './layoutInWorker';
export { layoutSettings, prepareLayout } from './prepareLayout';
