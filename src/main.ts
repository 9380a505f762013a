import './tokens.css';
import { isAndroidHost, nativeHost, translate } from './core';

/** Hosts translate with the page's table, before the component exists too. */
Object.assign(window, { i18nt: translate });

/** Other native hosts create the component themselves, through `window.grix`. */
if (isAndroidHost()) import('./hosts/android').then(({ androidStartup }) => androidStartup());
else if (!nativeHost()) import('./hosts/web').then(({ startWeb }) => startWeb());
else import('./component').then(({ grix }) => Object.assign(window, { grix }));
