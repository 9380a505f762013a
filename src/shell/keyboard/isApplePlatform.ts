import { nativeHost } from '../../core';

/** Where the Command key stands for what is Control elsewhere. */
export const isApplePlatform = (): boolean =>
  nativeHost() === 'apple' || /Mac|iPhone|iPad|iPod/.test(`${navigator.platform} ${navigator.userAgent}`);
