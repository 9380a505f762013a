import type { Grix } from '../component';
import { translate } from '../core';
import { addCommand, addSwitch, setShown } from '../shell';
import type { SideGallery } from '../widgets';

const section = 'id-tools-agent';

/** Lets an AI assistant in, says whether one is there, and sends it away for good. */
export function fillAgentTools({ agent }: Grix, panel: SideGallery): () => void {
  const { bridge } = agent;
  if (!bridge) return () => {};
  panel.addgallerysection(section, translate('agent_section'), false);
  const allow = addSwitch(panel, {
    section,
    id: 'id-agent-allow',
    text: 'agent_allow',
    icon: 446,
    on: bridge.isAllowed(),
    change: (on) => bridge.setAllowed(on),
  });
  const sheet = panel.addpropertysheettosection(section, 'id-agent-status')!;
  sheet.adddescription('');
  const state = sheet.element.lastElementChild as HTMLElement;
  state.role = 'status';
  sheet.adddescription(translate('agent_relay_address'));
  const label = sheet.element.lastElementChild as HTMLElement;
  const address = sheet.addinput('', 0, 0, 'text', (cancelled, value) => {
    if (!cancelled) bridge.setEndpoint(value);
    update(true);
  });
  const unpair = addCommand(panel, {
    section,
    id: 'id-agent-unpair',
    text: 'agent_unpair',
    run: () => bridge.unpair(),
    keepOpen: true,
  });

  const update = (isTyped = false) => {
    const { state: now, enabled, endpoint, hasToken, host, port, transport } = bridge.getStatus();
    allow.setselected(enabled);
    state.textContent = translate(`agent_state_${now}`) + (now === 'connected' ? ` ${endpoint}` : '');
    for (const part of [label, address.parentElement!]) part.hidden = transport === 'file';
    if (isTyped || document.activeElement !== address) address.value = `${host}:${port}`;
    setShown(sheet, enabled);
    setShown(unpair, enabled && hasToken);
  };
  bridge.onStatusChange = () => update();
  return () => update();
}
