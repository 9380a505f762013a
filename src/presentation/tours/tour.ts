import type { SettingValues } from '../../views';
import type { ScreenplayAction } from '../screenplay/action';
import type { TourText } from './texts';

/** A part of the window in which a tour needs more than a fixed screenplay: it is made when the step is played. */
export type StepSetup =
  | 'introNotes'
  | 'campusProjectSetup'
  | 'relationsSetup'
  | 'categoriesSetup'
  | 'notesSetup'
  | 'notesHighlight'
  | 'notesWrite'
  | 'notesLink'
  | 'notesExtract'
  | 'timelineSetup'
  | 'timelineOverflow'
  | 'timelineDates'
  | 'kanbanSetup'
  | 'kanbanColumns'
  | 'kanbanLanes'
  | 'whiteboardSetup'
  | 'whiteboardRename'
  | 'whiteboardDoubleClick'
  | 'whiteboardNewCard'
  | 'whiteboardBoards'
  | 'view3dSetup'
  | 'flowchartSetup'
  | 'flowchartExtend'
  | 'importSetup'
  | 'importNote'
  | 'importAutoCreate'
  | 'importWikipedia'
  | 'importCsv'
  | 'importExport';

/** What not every host offers. */
export type TourFeature = 'wikipedia' | 'wikidata' | 'webpage';

export interface HelpTourStep {
  /** Title and text of its card, by their keys. */
  ti: string;
  as: string;
  /** What is played meanwhile; nothing where the user tries things or the tour ends. */
  sp?: readonly ScreenplayAction[];
  /** Or who makes that when the step begins. */
  spf?: StepSetup;
  /** Brings the diagram to a size at which its items can be read, or into sight as a whole. */
  zoom?: 'detail' | 'overview';
  /** The first of these behind the screenplay; otherwise it comes before it. */
  zoomAt?: 'end';
  /** The user tries things, and says when to go on. */
  ui?: boolean;
  /** The step is only there with a feature, or with "!" only without it. */
  req?: TourFeature | `!${TourFeature}`;
  /** The step is left out while there is no item with this name. */
  needs?: TourText;
  /** In a narrow window its card stands at the top: at the bottom something is to be seen. */
  narrowTop?: boolean;
}

export interface HelpTour {
  /** Title by its key. */
  ti: string;
  /** What the tour has changed is taken back at its end. */
  cleanup: boolean;
  /** It begins with everything shown, whatever categories the user has hidden. */
  resetFilter?: boolean;
  /** How what it brings along is shown at first, without a hand that sets it: nobody learns from that yet. */
  view?: SettingValues;
  /** A click on an item leads to it also where it is drawn already: what is around it comes, too. */
  loadsTarget?: boolean;
  steps: readonly HelpTourStep[];
}
