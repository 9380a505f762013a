/*
 * Puts colour, line style, width and arrow buttons on a relation's bar and sends the choices on as
 * format changes. Opening a popup looks up the bar's relation among what is drawn, remembers its
 * id, marks the present values and returns the scope text. A later choice uses that remembered id,
 * so it still reaches the relation for which the popup was opened. Refreshing the bar is separate:
 * it closes popups, shows or hides buttons by right, and recolours the swatches.
 */
import type { RelationProperties } from '../../../protocol';
import { itemRights, translate } from '../../core';
import type { DiagramRelation } from '../../diagram';
import { namedIconSvg, type Toolbar } from '../../widgets';
import type { Workspace } from '../../workspace';
import { ColorSection, setFormatSwatchColor } from './colorSection';
import { type FormatKind, getFormatOptionID, getFormatValue } from './formatOptions';
import { bindFormatPopupClosing, FormatPopup, hideFormatPopups } from './formatPopup';
import { scopeOfRelation } from './formatScope';
import { OptionSection } from './optionSection';
import { getRelationColors } from './relationColors';

/**
 * Endings of the button ids: each must match a name given in the constructor, or update won't show
 * and hide that button.
 */
const buttons = ['color', 'text-color', 'line-style', 'line-width', 'arrows', 'more'];

/** The buttons on the bar beside a relation that change how it looks. */
export class RelationFormatButtons {
  readonly #grix: Workspace;
  readonly #bar: Toolbar;
  /** The relation that the choice in progress is for. */
  #id = -1;

  constructor(grix: Workspace, bar: Toolbar) {
    this.#grix = grix;
    this.#bar = bar;
    bindFormatPopupClosing(grix);
    // Buttons are added in the order of these calls, with separators between the groups.
    bar.addseparator();
    this.#addColor('rc', 'color', 'linecolor', ['line_color_btn', 'color', 'relation_color'], 'line');
    this.#addColor('tc', 'text-color', 'textcolor', ['text_color_btn', 'text_color', 'text_color'], 'text');
    bar.addseparator();
    this.#addOptions('linestyle', 'line-style', 'linestyle', ['line_style_btn', 'line_style'], {
      read: (relation) =>
        relation.isInvisible()
          ? 'id-invisible-line'
          : getFormatOptionID('linestyle', relation.getLineStyle(), 'id-solid-line'),
      // Line style takes the option id as it is through its own call, where width and arrows are
      // turned into a value for a single property. The id is read when the choice is made, not
      // when the button is built.
      choose: (option) => void grix.editing.formats.applyRelationLineStyle(option, this.#id),
    });
    this.#addOptions('linewidth', 'line-width', 'linewidth', ['line_width_btn', 'line_width'], {
      read: (relation) => getFormatOptionID('linewidth', relation.getLineWidth(), 'id-medium-line'),
      choose: (option) => this.#set('lw', getFormatValue('linewidth', option, 1), 'line_width'),
    });
    this.#addOptions('arrows', 'arrows', 'arrowboth', ['arrows_btn', 'arrows'], {
      read: (relation) => getFormatOptionID('arrows', relation.getArrowMode(), 'id-arrows-end'),
      choose: (option) => this.#set('la', getFormatValue('arrows', option, 2), 'arrows'),
    });
    bar.addseparator();
    const svg = namedIconSvg('viewsettings');
    const hint = translate('more_formats_btn');
    bar.addtoolbarbutton('id-format-relation-more', '', hint, svg, svg, false, false, -1, false, () => {
      const { diagram, shell } = this.#grix;
      // Takes the relation straight from the bar, as no popup has set the remembered id here. It
      // is selected before the gallery for relations opens.
      diagram.selection.select(-1, shell.besides.relationBar.relation);
      shell.galleries.showFormats('relation');
    });
  }

  /** Shows the buttons where the relation may be formatted, and its present colours. */
  update(relation: DiagramRelation | undefined): void {
    // Runs even without a relation, so no popup stays open for the one shown before.
    hideFormatPopups();
    const mayFormat = relation?.hasRight(itemRights.format) ?? false;
    for (const name of buttons) {
      this.#grix.shell.besides.relationBar.showButton(`.id-format-relation-${name}`, mayFormat);
    }
    // Without the right to format, the buttons are hidden by now and the swatches keep their old
    // colours.
    if (!relation || !mayFormat) return;
    const { line, text } = getRelationColors(relation);
    setFormatSwatchColor(this.#bar, 'id-format-relation-color', line[0]);
    setFormatSwatchColor(this.#bar, 'id-format-relation-text-color', text[0]);
  }

  #set<Key extends keyof RelationProperties>(
    key: Key,
    value: RelationProperties[Key] | null,
    undoText: string,
  ): void {
    // Not awaited: the caller goes on before the change is done. The id is the one remembered when
    // the popup opened.
    void this.#grix.editing.formats.setRelationFormat(key, value, false, translate(undoText), this.#id);
  }

  #addColor(
    key: 'rc' | 'tc',
    name: string,
    icon: string,
    [tooltip, title, undoText]: [tooltip: string, title: string, undoText: string],
    part: 'line' | 'text',
  ): void {
    // The callback names the section that is created only after the popup, which the section needs
    // in turn. This works as long as the callback first runs when both exist, so it must not be
    // called while the popup is being constructed.
    const popup = this.#addPopup(name, tooltip, icon, (relation) =>
      section.mark(getRelationColors(relation)[part]),
    );
    const section = new ColorSection(popup, `id-toolbar-relation-${name}`, translate(title), (color) =>
      this.#set(key, color, undoText),
    );
  }

  #addOptions(
    kind: FormatKind,
    name: string,
    icon: string,
    [tooltip, title]: [tooltip: string, title: string],
    { read, choose }: { read: (relation: DiagramRelation) => string; choose: (option: string) => void },
  ): void {
    const popup = this.#addPopup(name, tooltip, icon, (relation) => section.mark(read(relation)));
    const section = new OptionSection(popup, `id-toolbar-relation-${name}`, translate(title), kind, choose);
  }

  #addPopup(
    name: string,
    tooltip: string,
    icon: string,
    mark: (relation: DiagramRelation) => void,
  ): FormatPopup {
    return new FormatPopup(this.#bar, `id-format-relation-${name}`, translate(tooltip), icon, () => {
      const { diagram, shell } = this.#grix;
      const relation = diagram.view.drawn?.getRelation(shell.besides.relationBar.relation);
      // Set before the check, so a relation that is no longer drawn resets the id to -1 instead of
      // leaving an earlier one behind.
      this.#id = relation?.id ?? -1;
      if (!relation) return undefined;
      // Marks are renewed at each opening, since the relation may have changed or be another one.
      mark(relation);
      return scopeOfRelation(relation);
    });
  }
}
