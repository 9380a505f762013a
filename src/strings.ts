// biome-ignore lint/style/noRestrictedImports: scripts need the texts without the page that the ground works in.
import { addStrings, type StringTable } from './core/text/translate';

/** What the user reads: every `strings.ts` in the rooms, each beside the code that shows its texts. */
export const stringTables = Object.values(
  import.meta.glob<StringTable>('./*/**/strings.ts', { eager: true, import: 'strings' }),
);
for (const table of stringTables) addStrings(table);
