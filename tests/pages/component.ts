import '../../src/main';
import { componentOf, type Grix } from '../../src/component';
import { requestAction } from '../../src/core';
import { callControl } from '../../src/widgets';

declare global {
  interface Window {
    /** The application, for tests that ask its rooms directly. */
    app: Grix | undefined;
    requestAction: typeof requestAction;
    callControl: typeof callControl;
  }
}

Object.defineProperty(window, 'app', {
  get: () => componentOf(document.getElementById('diagram')!),
});
window.requestAction = requestAction;
window.callControl = callControl;
