import { showNotice } from '../page/notice';
import { translate } from '../text/translate';
import { HostError } from './hostError';

const pause = 2000;
/** A notice goes by itself after about so many attempts. */
const attemptsPerNotice = 6;

/** Asks again and again until the host can be reached, and tells the user meanwhile that it can't. */
export async function untilAnswered<T>(ask: () => Promise<T>): Promise<T> {
  let removeNotice = () => {};
  for (let attempt = 0; ; attempt++) {
    try {
      const answer = await ask();
      removeNotice();
      return answer;
    } catch (error) {
      if (error instanceof HostError && error.kind !== 'unreachable') throw error;
      if (attempt % attemptsPerNotice === 0) removeNotice = showNotice(translate('host_not_answering'));
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
}
