import type { Grix } from '../../component';
import { escapeHtml, inPieces, newGuid, translate } from '../../core';
import { importMatched } from '../csv/importMatched';
import type { MatchedRecords } from '../csv/matchedRecords';
import { noteFields, noteOf } from '../text/noteFields';
import { tidy } from '../text/plainText';
import { leftToRight } from '../transfer/prepareView';
import type { Import, ImportedItemRecord } from '../transfer/records';

/** So long a value may be to name an item; its note holds all of a longer one. */
const longestName = 200;

/** Elements without attributes and elements in them are values. */
const isSimple = (element: Element): boolean =>
  element.attributes.length === 0 && element.childElementCount === 0;

const ownText = (element: Element): string =>
  [...element.childNodes]
    .filter(({ nodeType }) => nodeType === Node.TEXT_NODE || nodeType === Node.CDATA_SECTION_NODE)
    .map(({ textContent }) => textContent)
    .join('')
    .trim();

/** A step through the document: an element and the item of the one around it. */
interface Step {
  element: Element;
  parent?: ImportedItemRecord;
}

/** Turns a document into a tree: elements become items, simple elements and attributes their values. */
class XmlReader {
  readonly #records: MatchedRecords;
  readonly #simple: number;
  readonly #attribute: number;

  constructor(records: MatchedRecords, root: Element) {
    this.#records = records;
    records.itemCategory(translate('complex_type'));
    for (const element of [root, ...root.querySelectorAll('*')]) {
      if (!isSimple(element)) records.itemCategory(element.localName);
    }
    this.#simple = records.itemCategory(translate('simple_type'));
    this.#attribute = records.itemCategory(translate('attribute'));
  }

  async read(root: Element): Promise<void> {
    const steps: Step[] = [{ element: root }];
    const walk = function* () {
      for (let step = steps.pop(); step; step = steps.pop()) yield step;
    };
    await inPieces(walk(), (step) => {
      const item = this.#addElement(step);
      if (!item) return;
      for (const element of [...step.element.children].reverse()) steps.push({ element, parent: item });
    });
  }

  #addElement({ element, parent }: Step): ImportedItemRecord | undefined {
    const { localName, namespaceURI, attributes } = element;
    if (isSimple(element)) {
      this.#addValue(this.#simple, localName, ownText(element), namespaceURI, parent);
      return undefined;
    }
    // The mark makes every element an item of its own, however many have this name.
    const name = `<html><span data-guid="${newGuid()}">${escapeHtml(localName)}</span></html>`;
    const item = this.#records.item({ name, category: this.#records.itemCategory(localName) });
    if (namespaceURI) item.d = namespaceURI;
    if (parent) this.#records.relate(parent, item, {});
    for (const attribute of attributes) {
      this.#addValue(this.#attribute, attribute.localName, attribute.value, attribute.namespaceURI, item);
    }
    this.#addValue(this.#simple, localName, ownText(element), namespaceURI, item);
    return item;
  }

  /** The same value is one item, related to all that have it. */
  #addValue(
    category: number,
    label: string,
    value: string,
    namespace: string | null,
    parent: ImportedItemRecord | undefined,
  ): void {
    const text = tidy(value);
    if (!text) return;
    const item = this.#records.item({ name: text.slice(0, longestName), category });
    if (namespace) item.d = namespace;
    if (text.length > longestName) Object.assign(item, noteFields(noteOf(value)));
    if (parent) this.#records.relate(parent, item, { n: `T:${label}` });
  }
}

/** Brings an XML document into the open knowledge base. */
export const importXml = (grix: Grix, document: Document): Import =>
  importMatched(
    grix,
    { undoText: translate('import_xml_data'), exactNames: true, view: leftToRight },
    (records) => new XmlReader(records, document.documentElement).read(document.documentElement),
  );
