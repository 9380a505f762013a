export { applyLayout, forgetRoutes } from './applyLayout';
export { computeLayout, ringLayout } from './computeLayout';
export type { LayoutInput, LayoutResult } from './layoutData';
export { rotatePoint } from './layoutFrame';
export { layoutInWorker, wakeLayoutWorker } from './layoutInWorker';
export { layOutIn3D } from './layouts3D/layOutIn3D';
export { arcOffset, laneOf } from './lines/parallelLines';
export { largestChildCount, layoutSettings, prepareLayout } from './preparing/prepareLayout';
export { comingFrom, type DrawnParent, parentsIn, type Standpoint } from './preparing/standpoint';
