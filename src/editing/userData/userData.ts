import type { DiagramProperties } from '../../../protocol';
import type { LaidOutItem, LaidOutReply } from '../../diagram';
import type { SelectEntry } from '../../widgets';
import type { Workspace } from '../../workspace';
import { createDataRows } from './chips';
import {
  builtInFields,
  builtInTypes,
  mergeDefinitions,
  normalizeUserDataField,
  normalizeUserDataType,
  type UserDataField,
  type UserDataFieldType,
  type UserDataType,
} from './definitions';
import { getDefinitionLabel } from './valueTexts';

interface UserDataSchema {
  readonly fields: readonly UserDataField[];
  readonly types: readonly UserDataType[];
}

/** The data fields that items of the open knowledge base can have, and what they hold. */
export class UserData {
  readonly #grix: Workspace;
  #schema: UserDataSchema | undefined;
  #settings: DiagramProperties | undefined;
  #own: unknown[] = [];

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  getUserDataSchema(): UserDataSchema {
    const settings = this.#grix.session.diagramProperties;
    const { udf, udt } = settings;
    if (this.#schema && this.#settings === settings && this.#own[0] === udf && this.#own[1] === udt) {
      return this.#schema;
    }
    this.#settings = settings;
    this.#own = [udf, udt];
    this.#schema = {
      fields: mergeDefinitions(builtInFields, udf, normalizeUserDataField),
      types: mergeDefinitions(builtInTypes, udt, normalizeUserDataType),
    };
    return this.#schema;
  }

  findUserDataField(key: string): UserDataField | null {
    return this.getUserDataSchema().fields.find((field) => field.key === key) ?? null;
  }
  /** The type with the key "" is that of items without one. */
  findUserDataType(key: string): UserDataType | null {
    return this.getUserDataSchema().types.find((type) => type.key === key) ?? null;
  }
  getUserDataFieldType(key: string): UserDataFieldType {
    return this.findUserDataField(key)?.type ?? 'text';
  }
  getUserDataTypeOptions(): SelectEntry[] {
    const { types } = this.getUserDataSchema();
    return types.map((type) => ({ value: type.key, label: getDefinitionLabel(type) }));
  }

  /** The type that a loaded category gives its items; "" for none. */
  getCategoryUserDataType(id: number): string {
    const category = this.#grix.diagram.view.drawn?.itemCategories.get(id);
    return String(category?.properties?.udtype ?? '');
  }

  /** Puts an item's data behind the table rows that came from the host, as the view wants to see them. */
  buildUserDataChips(record: LaidOutItem): void {
    if (!record.tb) return;
    const { view } = this.#grix.diagram;
    record.tbr ??= record.tb;
    const data = view.showDataFields ? createDataRows(this, record, view.dataChips !== 0) : [];
    record.tb = [...record.tbr, ...data];
  }
  buildAllUserDataChips(reply: LaidOutReply): void {
    for (const record of reply.i) this.buildUserDataChips(record);
  }
}
