import { layoutIds } from '../../../diagram';
import type { ScreenplayAction } from '../../screenplay/action';
import { closePanel, confirmImport, inSight, macro } from '../catalogue/moves';
import {
  campusProjectData,
  campusProjectDataWithNotes,
  campusProjectDataWithTag,
  sampleView,
} from '../samples/campus';
import { eventPlanData } from '../samples/eventPlan';
import { tie } from '../samples/graphParts';
import { flowchartSamplePseudocode } from '../samples/heating';
import { importJsonViaDialog } from '../samples/importJson';
import { importSampleOutline } from '../samples/solarPower';
import { sprintBoardData } from '../samples/sprintBoard';
import { diagramWithoutTimeline, openInsert, showText, waitFor } from './parts';

const editing = '.id-editmode';
const outlines = '.tvl-insert-outlinedtext-dialog';
const flowcharts = '.tvl-insert-pseudocode-dialog';
const leaveBoard = '.whiteboardtoolbar .id-whiteboard-leave';

/** What the tours work with. */
export const sampleSetups = {
  campusProjectSetup: () => importJsonViaDialog(campusProjectData()),
  categoriesSetup: () => [...importJsonViaDialog(campusProjectDataWithTag()), inSight],
  notesSetup: () => importJsonViaDialog(campusProjectDataWithNotes()),

  relationsSetup: () =>
    importJsonViaDialog({
      ...campusProjectData(),
      diagram: { properties: { ...sampleView, dl: layoutIds.radialStraight, wcl: 1 } },
      // In this order what the tour connects lies side by side, and not in the corner of the card.
      edges: tie([1, 4], [4, 5], [4, 6], [1, 7], [7, 8], [7, 9], [1, 10], [1, 11], [1, 2], [2, 3]),
    }),

  timelineSetup: () => importJsonViaDialog(campusProjectData()),
  kanbanSetup: () => importJsonViaDialog(sprintBoardData()),

  whiteboardSetup: () => [
    { a: 'ci', i: leaveBoard, mbv: leaveBoard, waudr: true, wto: 8000, wa: 500 },
    ...importJsonViaDialog(eventPlanData()),
  ],

  view3dSetup: () => [
    ...diagramWithoutTimeline,
    macro('execInsertCommand', '.id-outlinedtext'),
    waitFor('.tvl-text-input'),
    { ...macro('clickButton', '.tvl-insert-example'), wa: 2500 },
    confirmImport(outlines),
  ],

  flowchartSetup: () => [
    ...diagramWithoutTimeline,
    ...openInsert('.id-pseudocode', 'ha_h_fc_menu'),
    ...showText(flowcharts, flowchartSamplePseudocode(), 'ha_h_fc_text'),
    confirmImport(flowcharts),
    closePanel(editing),
  ],

  importSetup: () => [
    ...diagramWithoutTimeline,
    ...openInsert('.id-outlinedtext', 'ha_h_imp_menu'),
    ...showText(outlines, importSampleOutline(), 'ha_h_imp_text'),
    confirmImport(outlines),
    closePanel(editing),
  ],
} satisfies Record<string, () => ScreenplayAction[]>;
