import type { ScreenplayAction } from '../action';
import { anyOf, openPage, parameters, pressOk, typeInField, typeInPage } from './dialogSteps';
import type { Macros } from './steps';

const [name, backName] = ['.id-edit-relation-name', '.id-edit-relation-backrelname'];
const [description, category] = ['.id-edit-relation-description', '.id-edit-relation-category'];

const ignorePresets: ScreenplayAction = { a: 'sit', it: '$1$' };
const drawn = { waudr: true, wto: 2500, wa: 500 };
const end: ScreenplayAction = { m: 'endNewRelation' };
const showCategory: ScreenplayAction = { m: 'showCategoryItems', p: ['$2$'] };
const entry = (parameter: string) =>
  `.id-items-in-category-gallery .tvl-gallery-item:visible:contains('${parameter}')`;

/** The host is asked for the relation first. */
const opened: ScreenplayAction = { mbv: '.id-edit-relation-dialog', wb: 5000 };

/** A relation is shown as a table when its switch is pressed. */
const asTable = (parameter: string): ScreenplayAction => ({
  a: 'ci',
  i: '.id-edit-relation-dialog .id-as-table',
  eine: parameter,
});

/**
 * Fills in the dialog of a relation: name and whether it is a table, the same for its way back, description, category.
 */
function fillDialog(first: number): ScreenplayAction[] {
  const [text, table, back, backTable, about, kind] = parameters(first, first + 5) as [
    string,
    string,
    string,
    string,
    string,
    string,
  ];
  return [
    openPage(name, anyOf(first, first + 1)),
    typeInPage(name, text),
    asTable(table),
    openPage(backName, anyOf(first + 2, first + 3)),
    typeInPage(backName, back),
    asTable(backTable),
    openPage(description, about),
    typeInPage(description, about),
    openPage(category, kind),
    typeInField(category, '.id-edit-relation-select-category .tvl-selectcategory', kind),
    pressOk,
  ];
}

export const relationMacros: Macros = {
  endNewRelation: [
    // Where the line met nothing, a new item is offered.
    { a: 'ci', i: '.id-edit-cancel', mbv: '.id-edit-item-dialog' },
    { a: 'urs' },
    { a: 'sit', it: false },
  ],
  newRelation: [ignorePresets, { a: 'dift', iif: '$2$', bif: '$3$', iit: '$4$', bit: '$5$', ...drawn }, end],
  newRelationByItemNames: [ignorePresets, { a: 'dift', inf: '$2$', int: '$3$', ...drawn }, end],
  newRelationFromCategoryItemToDiagram: [
    ignorePresets,
    showCategory,
    { a: 'difctd', if: entry('$3$'), iit: '$4$', bit: '$5$', ...drawn },
    end,
  ],
  newRelationFromDiagramItemToCategory: [
    ignorePresets,
    showCategory,
    { a: 'difdtc', iif: '$3$', bif: '$4$', it: entry('$5$'), ...drawn },
    end,
  ],
  newRelationFromCategoryItemToTableView: [
    ignorePresets,
    showCategory,
    { a: 'difcttv', if: entry('$3$'), colt: '$4$', rowt: '$5$', ...drawn },
    end,
  ],
  newRelationFromTableViewItemToCategory: [
    ignorePresets,
    showCategory,
    { a: 'diftvtc', colf: '$3$', rowf: '$4$', it: entry('$5$'), ...drawn },
    end,
  ],

  editRelation: [
    { m: 'clickRelationToolbar', p: [...parameters(1, 3), '.id-edit-relation'] },
    opened,
    ...fillDialog(4),
  ],
  editRelationByItemNames: [
    { m: 'clickRelationToolbarByItemNames', p: [...parameters(1, 2), '.id-edit-relation'] },
    opened,
    ...fillDialog(3),
  ],
  /** In the dialog that is open. */
  editRelationDialogContent: fillDialog(1),
  editRelationEndPoint: [
    { a: 'sr', if: '$1$', it: '$2$', bi: '$3$', wa: 500 },
    { a: 'drft', iif: '$4$', bif: '$5$', iit: '$6$', bit: '$7$', ...drawn },
  ],
  editRelationEndPointByItemName: [
    { a: 'sr', inf: '$1$', int: '$2$', wa: 500 },
    { a: 'drft', inf: '$3$', int: '$4$', ...drawn },
  ],
};
