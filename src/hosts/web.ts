import type { ConnectReply } from '../../protocol';
import {
  getLanguage,
  listen,
  pause,
  setLanguage,
  showNotice,
  translate,
  unlisten,
  untilAnswered,
} from '../core';
import { applyInterfaceScheme } from '../shell';
import { askQuestion, openDialogs } from '../widgets';
import { hasBrokenOff, markOpening, removeOpeningMark } from './openingMark';
import { startComponent } from './startComponent';
import { WebFiles } from './webFiles';

/** In ms after the first diagram: what it shows may still be too much for the browser. */
const proof = 2000;

async function connect(wanted: string | null, declined: readonly number[]): Promise<ConnectReply> {
  const body = new URLSearchParams(wanted ? { kb: wanted } : {});
  for (const id of declined) body.append('declined[]', String(id));
  const response = await fetch('connect', { method: 'POST', body });
  if (!response.ok) throw new Error(`The host answered ${response.status}.`);
  return response.json();
}

/** The component, which has the colours and the keys of the page, isn't there yet. */
async function askForAnother(name: string): Promise<boolean> {
  applyInterfaceScheme();
  listen(document, 'keydown.gxQuestion', ({ key }) => {
    if (key === 'Escape') openDialogs().at(-1)?.close();
  });
  const answer = await askQuestion({
    title: translate('kb_open_another'),
    content: translate('kb_open_another_question', { name }),
    width: 400,
  });
  unlisten(document, '.gxQuestion');
  return answer;
}

/** Connects to a knowledge base. From one at which a page has broken off, the user may turn to another. */
async function connectSafely(wanted: string | null): Promise<ConnectReply> {
  const declined: number[] = [];
  for (;;) {
    const connection = await untilAnswered(() => connect(wanted, declined));
    const { i: id, n: name } = connection;
    if (!(await hasBrokenOff(id))) return connection;
    const isDeclined = await askForAnother(name);
    removeOpeningMark(id);
    if (!isDeclined) return connection;
    declined.push(id);
    wanted = String(id);
  }
}

/** Starts the page beside our own host. */
export async function startWeb(): Promise<void> {
  const language = navigator.language.slice(0, 2).toLowerCase();
  setLanguage(language);
  document.documentElement.lang = getLanguage();
  const wanted = new URLSearchParams(location.search).get('kb');
  const connection = await connectSafely(wanted);
  const endMark = markOpening(connection.i);
  const component = startComponent({
    downloadbutton: true,
    language,
    database: String(connection.i),
    baseurl: `c/${connection.c}/`,
  });
  component.core.changes.loaded.listen(({ first }) => first && setTimeout(endMark, proof));
  await component.built;
  // The diagram is asked for first.
  await pause();
  new WebFiles(component, connection.i, connection.n).offer();
  if (connection.u) {
    showNotice(translate('kb_not_opened', { name: connection.u }));
  } else if (wanted && wanted !== String(connection.i)) {
    showNotice(translate('kb_other_opened', { name: connection.n }));
  }
}
