import '../../src/main';
import { componentOf, type Grix } from '../../src/component';
import { requestAction } from '../../src/core';

declare global {
  interface Window {
    /** The application, for tests that ask its rooms directly. */
    app: Grix | undefined;
    requestAction: typeof requestAction;
  }
}

Object.defineProperty(window, 'app', {
  get: () => componentOf(document.getElementById('diagram')!),
});
window.requestAction = requestAction;
