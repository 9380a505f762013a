/** Lets the page answer and paint before the work goes on. */
export const pause = (): Promise<void> => globalThis.scheduler?.postTask?.(() => {}) ?? postMessageToSelf();

/** Timers that follow one another are slowed down, and behind other windows they come seconds late; messages don't. */
const postMessageToSelf = (): Promise<void> =>
  new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(0);
  });
