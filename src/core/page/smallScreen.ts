const { width, height } = globalThis.screen ?? { width: 1000, height: 700 };
/** Decided once, when the page loads: a phone may be held sideways then. */
export const isSmallScreen: boolean = width < 700 || height < 500;
