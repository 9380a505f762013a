import type { ConnectReply } from '../../protocol';
import { getLanguage, pause, setLanguage, showNotice, translate, untilAnswered } from '../core';
import { startComponent } from './startComponent';
import { WebFiles } from './webFiles';

async function connect(wanted: string | null): Promise<ConnectReply> {
  const response = await fetch('connect', {
    method: 'POST',
    body: new URLSearchParams(wanted ? { kb: wanted } : {}),
  });
  if (!response.ok) throw new Error(`The host answered ${response.status}.`);
  return response.json();
}

/** Starts the page beside our own host. */
export async function startWeb(): Promise<void> {
  const language = navigator.language.slice(0, 2).toLowerCase();
  setLanguage(language);
  document.documentElement.lang = getLanguage();
  const wanted = new URLSearchParams(location.search).get('kb');
  const connection = await untilAnswered(() => connect(wanted));
  const component = startComponent({
    downloadbutton: true,
    language,
    database: String(connection.i),
    baseurl: `c/${connection.c}/`,
  });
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
