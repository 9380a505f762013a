import { controlOf, SideGallery, tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import { slideTime } from '../galleries/slideTime';

/** Galleries that serve reading as well as editing. */
const staying = [
  'id-search-items-gallery',
  'id-items-in-category-gallery',
  'id-textnote-gallery',
  'id-viewmode-gallery',
  'id-diagramnavigation-gallery',
];

/** Goes over to editing, or to browsing once a changed note is saved. */
export async function switchEditMode(grix: Workspace, on: boolean): Promise<void> {
  const { diagram, notes, shell } = grix;
  tvltooltip.close();
  shell.galleries.closeUnpinned();
  if (!on && !(await notes.unsaved.save())) return;
  diagram.setEditMode(on);
  if (on) return;
  const galleries = grix.element.querySelectorAll('.tvl-sidegalleryremainder > .tvl-sidegallery');
  for (const element of galleries) {
    const gallery = controlOf(element, SideGallery);
    if (gallery?.isvisible() && !staying.includes(gallery.getid())) gallery.close(slideTime(grix));
  }
  diagram.selection.select(-1, -1);
}
