import '../../src/tokens.css';
import { type Grix, grix } from '../../src/component';

/** The application on the knowledge base of the host, with its component in reach of the tests. */
const connection = await (await fetch('/connect', { method: 'POST', body: new URLSearchParams() })).json();
const component = grix(document.getElementById('diagram')!, {
  fullscreen: true,
  editmode: true,
  database: String(connection.i),
  baseurl: `/c/${connection.c}/`,
}) as Grix;

async function show(settings: Partial<Grix['diagram']['view']>, root = -1): Promise<void> {
  Object.assign(component.diagram.view, settings);
  await component.diagram.load({ root, scroll: true, force: true });
}

const example = { component, show };
export type ExamplePage = typeof example;
Object.assign(window, { example });
