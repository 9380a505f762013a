/*
 * Fills the tab for the selected relation. Reading uses the relation that show passes in, and most
 * choices go through set to setRelationFormat. Line style and level have calls of their own, which
 * are told the relation selected at the moment of choosing. Options are offered, read and
 * converted by the same kind, such as 'arrows', so that their IDs agree.
 */
import type { RelationProperties } from '../../../protocol';
import { translate } from '../../core';
import type { DiagramRelation } from '../../diagram';
import { getFormatOptionID, getFormatValue, getRelationColors } from '../../editing';
import type { Workspace } from '../../workspace';
import { choiceOfFont, fontChoices, fontOf, optionChoices } from './fontChoices';
import type { FormatControls } from './formatControls';

/** Up to which level of the diagram a relation is shown. */
const levels = [
  { id: 'id-level-1', text: 'level_1', icon: 326, level: 1 },
  { id: 'id-level-2', text: 'level_2', icon: 328, level: 2 },
  { id: 'id-level-all', text: 'level_all', icon: 330, level: 999_999_999 },
];
/**
 * Has to stay the last row of levels, as reading and choosing both fall back to it.
 */
const allLevels = levels.at(-1)!;

/** Adds what changes the look of the selected relation. */
export function addRelationFormats(grix: Workspace, controls: FormatControls<DiagramRelation>): void {
  const { diagram, editing } = grix;
  const { formats, relations } = editing;
  // Names no relation, unlike the calls for line style and level. Null comes from the automatic
  // colour buttons.
  const set = <Key extends keyof RelationProperties>(
    key: Key,
    value: RelationProperties[Key] | null,
    text: string,
  ) => formats.setRelationFormat(key, value, false, translate(text));
  // A function, because the tab is filled once and then serves every later selection. A value
  // taken here would keep changing the first relation.
  const selected = () => diagram.selection.relation;

  // line is already the pair that addColor expects: the colour and whether it is automatic.
  controls.addColor('id-relation-color', 'color', {
    read: (relation) => getRelationColors(relation).line,
    choose: (color) => set('rc', color, 'relation_color'),
  });
  controls.addColor('id-relation-text-color', 'text_color', {
    read: (relation) => getRelationColors(relation).text,
    choose: (color) => set('tc', color, 'text_color'),
  });
  controls.addChoice('id-relation-font-name', 'font_name', fontChoices, {
    read: (relation) => choiceOfFont(relation.getLabelFontName()),
    choose: (id) => set('lfn', fontOf(id), 'font_name'),
  });
  // These are the font settings of the label, stored under lfs and lfn, not those of an item.
  const sizes = {
    read: (relation: DiagramRelation) =>
      getFormatOptionID('fontsize', relation.getLabelFontScale(), 'id-medium-font-size'),
    choose: (id: string) => set('lfs', getFormatValue('fontsize', id, 1), 'font_size'),
  };
  controls.addChoice('id-relation-font-size', 'font_size', optionChoices('fontsize'), sizes, 'tiles');
  const styles = {
    // Invisibility is asked first and wins over whatever getLineStyle returns.
    read: (relation: DiagramRelation) =>
      relation.isInvisible()
        ? 'id-invisible-line'
        : getFormatOptionID('linestyle', relation.getLineStyle(), 'id-solid-line'),
    // The ID is passed on unconverted, whereas sizes, widths and arrows are first turned into a
    // value with getFormatValue.
    choose: (id: string) => formats.applyRelationLineStyle(id, selected()),
  };
  controls.addChoice(
    'id-relation-line-style',
    'line_style',
    optionChoices('linestyle'),
    styles,
    'iconsegment',
  );
  const widths = {
    read: (relation: DiagramRelation) =>
      getFormatOptionID('linewidth', relation.getLineWidth(), 'id-medium-line'),
    choose: (id: string) => set('lw', getFormatValue('linewidth', id, 1), 'line_width'),
  };
  controls.addChoice('id-relation-line-width', 'line_width', optionChoices('linewidth'), widths, 'tiles');
  const arrows = {
    read: (relation: DiagramRelation) =>
      getFormatOptionID('arrows', relation.getArrowMode(), 'id-arrows-end'),
    choose: (id: string) => set('la', getFormatValue('arrows', id, 2), 'arrows'),
  };
  controls.addChoice('id-relation-line-arrows', 'arrows', optionChoices('arrows'), arrows, 'iconsegment');
  const visibility = {
    // Only an exact match counts: 2 gives id-level-2, while 3 or a missing level shows as
    // id-level-all.
    read: ({ visibleUpToLevel }: DiagramRelation) =>
      (levels.find(({ level }) => level === visibleUpToLevel) ?? allLevels).id,
    choose: (chosen: string) => {
      // Choosing id-level-2 sends { visibleuptolevel: 2 }. The field is written in small letters
      // here, unlike the property read above, so the two spellings must not be swapped.
      const { level } = levels.find(({ id }) => id === chosen) ?? allLevels;
      const fields = { visibleuptolevel: level };
      return relations.updateRelation(selected(), fields, translate('visible_up_to_level'));
    },
  };
  // The level numbers stay out of the choices; choose finds them again in levels by ID.
  const choices = levels.map(({ id, text, icon }) => ({ id, name: translate(text), icon }));
  controls.addChoice(
    'id-relation-visible-up-to-level',
    'visible_up_to_level',
    choices,
    visibility,
    'segment',
  );
}
