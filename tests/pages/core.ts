import '../../src/strings';
import '../../src/tokens.css';
import * as core from '../../src/core';
import { ajaxCallbackForApple } from '../../src/core/host/transports';
import { cleanReply, sanitizeJsonResponse } from '../../src/core/html/replyCleaner';

/** The room itself, so that its changing values are read as they are now, and what it keeps to itself. */
const kit = Object.assign(Object.create(core) as typeof core, {
  cleanReply,
  sanitizeJsonResponse,
});
Object.assign(window, { core: kit, ajaxCallbackForApple });

declare global {
  interface Window {
    core: typeof kit;
  }
}
