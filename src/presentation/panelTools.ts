import type { Grix } from '../component';
import { addCommand, setShown } from '../shell';
import { holdKeysUntil, type SideGallery } from '../widgets';

/** Shows the diagram to others, item by item. */
export function fillPresentationTools({ notes, presentation, views }: Grix, panel: SideGallery): () => void {
  const start = addCommand(panel, {
    id: 'id-start-presentation',
    text: 'start_presentation',
    icon: 362,
    run: async () => {
      // Each slide brings its note: nobody is asked before an audience what becomes of this one.
      if (!(await notes.unsaved.save())) return;
      await holdKeysUntil(presentation.prepareStage());
      await presentation.slides.startPresentation();
    },
  });
  return () => setShown(start, !views.shown.columns);
}
