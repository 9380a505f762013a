import '../../src/main';
import { componentOf, type Grix } from '../../src/component';

declare global {
  interface Window {
    /** The application, for tests that ask its rooms directly. */
    app: Grix | undefined;
  }
}

Object.defineProperty(window, 'app', {
  get: () => componentOf(document.getElementById('diagram')!),
});
