import type { ConnectReply } from '../../protocol';
import { type Grix, grix } from '../component';
import { defaultOptions } from '../core';
import { WebFiles } from './webFiles';

async function connect(): Promise<ConnectReply> {
  const wanted = new URLSearchParams(location.search).get('kb');
  const response = await fetch('connect', {
    method: 'POST',
    body: new URLSearchParams(wanted ? { kb: wanted } : {}),
  });
  if (!response.ok) throw new Error(`The host answered ${response.status}.`);
  return response.json();
}

/** Starts the page beside our own host. */
export async function startWeb(): Promise<void> {
  const connection = await connect();
  const language = navigator.language.slice(0, 2).toLowerCase();
  document.documentElement.lang = ['de', 'es'].includes(language) ? language : defaultOptions.language;
  const component = grix(document.getElementById('diagram')!, {
    fullscreen: true,
    editmode: true,
    wikipediaimport: true,
    wikidataimport: true,
    webpageimport: true,
    knowledgebasegallery: true,
    aiagent: true,
    downloadbutton: true,
    language,
    database: String(connection.i),
    baseurl: `c/${connection.c}/`,
  }) as Grix;
  new WebFiles(component, connection.i, connection.n).offer();
}
