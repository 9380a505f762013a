import {
  downloadFile,
  readAsDataUrl,
  requestAction,
  tellReason,
  translate,
  withWaitScreen,
} from '../../../core';
import type { Workspace } from '../../../workspace';
import { askForModel } from './modelDialog';

/** Asks how fine it is to be, and saves a 3D model of the diagram: among the downloads, or by the host. */
export async function exportDiagramAs3DModel(grix: Workspace, fileName?: string): Promise<void> {
  const percent = await askForModel();
  if (percent === undefined) return;
  try {
    await withWaitScreen(async () => {
      const { buildModel } = await import('./buildModel');
      const model = await buildModel(grix, percent / 100);
      if (fileName) downloadFile(model, fileName);
      else await saveByHost(model);
    });
  } catch (error) {
    console.warn('The export failed:', error);
    tellReason(error, translate('e3_failed'));
  }
}

async function saveByHost(model: Blob): Promise<void> {
  window.savefilecallback = () => {};
  const base64data = (await readAsDataUrl(model)).replace(/^[^,]*,/, '');
  const mimetype = model.type;
  await requestAction({ action: 'savefile', base64data, extension: 'glb', mimetype });
}
