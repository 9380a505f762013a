export { applyLayout } from './applyLayout';
export { computeLayout } from './computeLayout';
export type { LayoutInput, LayoutResult } from './layoutData';
export { rotatePoint } from './layoutFrame';
export { layoutInWorker, wakeLayoutWorker } from './layoutInWorker';
export { layOutIn3D } from './layouts3D/layOutIn3D';
export { arcOffset } from './parallelLines';
export { layoutSettings, prepareLayout } from './prepareLayout';
