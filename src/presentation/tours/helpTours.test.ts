// biome-ignore-all lint/style/noRestrictedImports: samples are read here as the dialogs of that room read them
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, it } from 'vitest';
import type { AllDataReply } from '../../../protocol';
import type { Grix } from '../../component';
import { htmlToText, type Language, setLanguage, translate } from '../../core';
import type { JsonGraph } from '../../exchange';
import { MatchedRecords } from '../../exchange/csv/matchedRecords';
import { readCsv } from '../../exchange/csv/readCsv';
import { RowReader } from '../../exchange/csv/rowReader';
import { GraphRecords } from '../../exchange/json/graphRecords';
import { readBulletOutline } from '../../exchange/outline/bulletOutline';
import { readIndentedText } from '../../exchange/outline/indentedText';
import { getOutlineExample } from '../../exchange/outline/outlineExamples';
import { FlowChart } from '../../exchange/pseudocode/flowChart';
import type { ImportRecords } from '../../exchange/transfer/records';
import { stringTables } from '../../strings';
import type { ScreenplayAction } from '../screenplay/action';
import { spoken } from '../screenplay/items';
import { fillMacroParameters } from '../screenplay/macros/fillMacroParameters';
import { macroTable } from '../screenplay/macros/macroTable';
import type { HintTarget } from './catalogue/moves';
import { helpTours } from './helpTours';
import { campusProjectData, campusProjectDataWithNotes, campusProjectDataWithTag } from './samples/campus';
import { eventPlanData } from './samples/eventPlan';
import { flowchartSamplePseudocode } from './samples/heating';
import { importSampleCsv, importSampleOutline } from './samples/solarPower';
import { sprintBoardData } from './samples/sprintBoard';
import { tourStepSetups } from './setups';
import { type TourText, tourTexts } from './texts';
import type { HelpTourStep } from './tour';
import { helpTourList } from './tourList';

/**
 * Taken from the tours themselves. As `samples` is a record over these keys, a new tour doesn't
 * compile until it has a sample.
 */
type TourId = keyof typeof helpTours;
const languages: Language[] = ['en', 'de', 'es'];

/**
 * What the tests look up in a sample. Relations are written as `from -name> to`, with nothing
 * between the dash and the bracket when there is no name.
 */
interface Sample {
  names: string[];
  relations: string[];
  categories: string[];
}

/**
 * The import compares with what is stored, so against this reply each item of a sample counts as
 * new.
 */
const nothing: AllDataReply = { n: 0, i: [], r: [], it: [], rt: [] };

/** A graph as the import makes it in an empty knowledge base. */
async function recordsOf(graph: JsonGraph): Promise<ImportRecords> {
  // The graph is copied through JSON, with each `note` emptied at any depth, and the sample itself
  // stays as it was.
  const reader = new GraphRecords(nothing, {});
  // Notes are cleaned by the browser.
  await reader.read(
    nothing,
    JSON.parse(JSON.stringify(graph, (key, value) => (key === 'note' ? '' : value))),
  );
  return reader.records;
}

/**
 * Relations know their ends only by id, so the names are collected in a map first. Items `A` and
 * `B` joined by `feeds` give `A -feeds> B`.
 */
function describeRecords({ i, r, it }: ImportRecords): Sample {
  const names = new Map(i.map((item) => [item.i, htmlToText(item.n!)]));
  return {
    names: [...names.values()],
    relations: r.map(({ f, t, n }) => `${names.get(f!)} -${n ?? ''}> ${names.get(t!)}`),
    categories: it.map(({ tn }) => tn!),
  };
}
const readGraph = async (graph: JsonGraph) => describeRecords(await recordsOf(graph));

/** A list about solar power, and the table that comes to it. */
async function readSolarPower(): Promise<Sample> {
  const list = await recordsOf(await readBulletOutline(importSampleOutline()));
  // Makes the list look as if it had been saved. New records have negative ids, so an item with -3
  // is stored as 3, and its type is turned round in the same way. An item without a type gets -1.
  const stored = {
    ...nothing,
    i: list.i.map((item) => ({ ...item, i: -item.i, ti: -(item.ti ?? 1) })),
    it: list.it.map(({ ti, tn }) => ({ ti: -ti, tn })),
  } as AllDataReply;
  const table = new MatchedRecords(false);
  // The stored list has to be known before the rows are read, as they are matched with it.
  await table.readStored(stored);
  await new RowReader(table, stored, { withHeader: true }).read((await readCsv(importSampleCsv())).rows);
  const { i, it } = table.records;
  // Rows that match the list keep its positive ids. Only what still has a negative one was added
  // by the table; without this filter matched items would be named twice.
  const added = i.filter((item) => item.i < 0).map(({ n }) => n!);
  const { names, relations, categories } = describeRecords(list);
  return { names: [...names, ...added], relations, categories: [...categories, ...it.map(({ tn }) => tn!)] };
}

/**
 * Read from the nodes and links of the chart without import records, so a relation has the kind of
 * its link, such as `yes` or `loop`, in place of a name.
 */
async function readFlowchart(): Promise<Sample> {
  const { nodes, links } = await FlowChart.read(flowchartSamplePseudocode());
  const nameOf = ({ name }: (typeof nodes)[number]) => htmlToText(name);
  return {
    names: nodes.map(nameOf),
    relations: [...links].map(({ from, kind, to }) => `${nameOf(from)} -${kind}> ${nameOf(to)}`),
    categories: [],
  };
}

/**
 * A function, like the other readers, so that the example is made in the language that is set when
 * a test calls it.
 */
const readExample = async () => readGraph(await readIndentedText(getOutlineExample('text')));

/** What a tour works on, and what it adds to that. */
const samples: Record<TourId, [read: () => Promise<Sample>, ...adds: TourText[]]> = {
  intro: [readExample, 'ha_s_sitelogistics'],
  basics: [() => readGraph(campusProjectData()), 'ha_s_sustainability', 'ha_s_solar'],
  relations: [() => readGraph(campusProjectData())],
  categories: [() => readGraph(campusProjectDataWithTag())],
  notes: [() => readGraph(campusProjectDataWithNotes()), 'ha_nt_extract_term'],
  timeline: [() => readGraph(campusProjectData())],
  kanban: [() => readGraph(sprintBoardData()), 'ha_s_kb_newcard'],
  whiteboard: [() => readGraph(eventPlanData()), 'ha_s_wb_board', 'ha_s_wb_music', 'ha_s_wb_food'],
  view3d: [readExample],
  flowchart: [readFlowchart, 'ha_s_fc_archive'],
  import: [readSolarPower, 'ha_s_imp_term1', 'ha_s_imp_term2', 'ha_s_imp_term3', 'ha_s_imp_wiki_term'],
};

/** The steps of a screenplay with those of its macros, without those that lack what they need. */
function* flatten(steps: readonly ScreenplayAction[]): Generator<ScreenplayAction> {
  for (const step of steps) {
    // Filling in an empty parameter can leave `eine` empty. Then the step is dropped together with
    // the macro it would call. A step without `eine` is kept.
    if (step.eine === '') continue;
    yield step;
    // Macros can call other macros, so their filled steps go through here, too. An unknown macro
    // adds nothing; the test that counts parameters reports it.
    if (step.m) yield* flatten(fillMacroParameters(macroTable[step.m] ?? [], step.p ?? []));
  }
}
const tours = Object.entries(helpTours) as [TourId, (typeof helpTours)[TourId]][];
/** All that the makers of screenplays ask of the application, but the one that looks for an item first. */
const page = { views: { timeline: { height: 0 } } } as unknown as Grix;
/**
 * A step plays what its setup makes, or else its own `sp`. For `introNotes` the setup is not
 * called, so only an `sp` of that step would be looked at.
 */
const playedIn = ({ sp = [], spf }: HelpTourStep) =>
  spf && spf !== 'introNotes' ? (tourStepSetups[spf](page) as ScreenplayAction[]) : sp;
/**
 * Made into an array, because a generator can be run through only once.
 */
const stepsOf = (id: TourId) => [...flatten(helpTours[id].steps.flatMap(playedIn))];

it('has every text in every language, and none that the first page has, too', () => {
  const first = new Set(stringTables.flatMap((table) => Object.keys(table)));
  // Gives the placeholders of a text once each and sorted, so a translation may repeat or reorder
  // them but not lose or add one. A text without any gives an empty list, since a set made from
  // null is empty.
  const placeholders = (text: string) => [...new Set(text.match(/\{\{\w+\}\}/g))].sort();
  for (const [key, { en, de, es }] of Object.entries(tourTexts)) {
    expect([en, de, es].every(Boolean), key).toBe(true);
    expect([placeholders(de), placeholders(es)], key).toEqual([placeholders(en), placeholders(en)]);
    // A key must not be in both, so that a tour text and one of the first page can't stand for
    // each other.
    expect(first.has(key), key).toBe(false);
  }
  const known = new Set([...first, ...Object.keys(tourTexts)]);
  // The key of a title is derived as a plain string, `ha_nt_rich` giving `ha_t_nt_rich`, so the
  // compiler doesn't notice when its text is missing. This does.
  const asked = tours.flatMap(([, { ti, steps }]) => [ti, ...steps.flatMap((step) => [step.ti, step.as])]);
  expect([...asked, ...helpTourList.map(({ title }) => title)].filter((key) => !known.has(key))).toEqual([]);
});

it('plays only what there is, with as many parameters as it takes', () => {
  const folder = join(import.meta.dirname, '../screenplay/actions');
  // Collects the names of actions from their sources: a word after exactly two spaces, perhaps
  // with `async` before it, that is followed by a bracket or a colon and a space. A line `  async
  // tlmi(` gives `tlmi`, while deeper lines don't count. The check therefore depends on how those
  // files are indented.
  const codes = readdirSync(folder).flatMap((file) =>
    [...readFileSync(join(folder, file), 'utf8').matchAll(/^ {2}(?:async )?(\w+)(?=\(|: )/gm)].map(
      ([, code]) => code!,
    ),
  );
  const faults = tours.flatMap(([id]) =>
    stepsOf(id).flatMap(({ a, m, p = [] }) => {
      if (a && !codes.includes(a)) return [`${id}: ${a}`];
      if (!m) return [];
      const places = JSON.stringify(macroTable[m] ?? '$0$').matchAll(/\$(\d+)\$/g);
      // The highest place tells how many parameters a macro takes, so `$1$` and `$3$` make 3. An
      // unknown macro is read as `$0$`, whose zero becomes NaN. That makes the maximum NaN, which
      // equals no length, and so the macro is reported.
      const count = Math.max(0, ...[...places].map(([, number]) => Number(number) || Number.NaN));
      return count === p.length ? [] : [`${id}: ${m} with ${p.length} for ${count}`];
    }),
  );
  expect(faults).toEqual([]);
});

it('looks for nothing that the interface does not have', () => {
  const source = join(import.meta.dirname, '../..');
  // Tours, screenplays and tests are left out, or a selector would be found in the very code that
  // asks for it. The dot after `presentation` matches the path separator of any platform.
  const code = readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.ts$/.test(file) && !/presentation.(?:tours|screenplay)/.test(file))
    .map((file) => readFileSync(join(source, file), 'utf8'))
    .join('\n');
  // Some names end with what they are about.
  const isMade = (name: string) =>
    [...name].some((_, length) => length > 9 && code.includes(`${name.slice(0, length)}\${`));
  const missing = new Set<string>();
  for (const [id] of tours) {
    for (const { i, iifs, sg, mbh, mbv, mbs, mnbs, co } of stepsOf(id)) {
      const { selector } = (co as { target?: { selector?: string } } | undefined)?.target ?? {};
      // Missing fields add nothing to the joined text.
      const selectors = [i, iifs, sg, mbh, mbv, mbs, mnbs, selector].join(' ');
      // Only class names are compared; tags and parts like `:eq(51)` are passed over. `closePanel`
      // appends `-gallery` to the class of a button, so that ending is removed first. A name that
      // isn't found as a whole still passes by `isMade` if a beginning of ten or more characters
      // stands right before a `${` in the sources.
      for (const [, name] of selectors.matchAll(/\.([a-z][\w-]+)/gi))
        if (!code.includes(name!.replace(/-gallery$/, '')) && !isMade(name!)) missing.add(name!);
    }
  }
  expect([...missing]).toEqual([]);
});

describe.each(languages)('in %s', (language) => {
  it.each(tours)('finds each thing of the tour %s by its name, and only that one', async (id) => {
    // The language is shared by all tests here, and the samples are made in it, so it is set
    // before anything is read.
    setLanguage(language);
    const [read, ...adds] = samples[id];
    const { names, categories } = await read();
    // What the tour adds itself counts as well, because a new item could bear a name that contains
    // one searched for.
    const all = [...names, ...adds.map((key) => translate(key))].map((name) => name.toLowerCase());
    const find = (text: string) => all.filter((name) => name.includes(text.toLowerCase()));
    // An action may name several items in a list, hence the `flat`.
    const wanted = stepsOf(id).flatMap(({ in: one, inf, int, co }) => {
      const { itemName, line } = (co as { target?: HintTarget } | undefined)?.target ?? {};
      return [...[one, inf, int].flat(), itemName, line?.from, line?.to];
    });
    // No match means that the item is missing, and two mean that the tour could take the wrong
    // one. Fields that are not set are passed over.
    const unclear = wanted.map(spoken).filter((text) => text && find(text).length !== 1);
    expect([...new Set(unclear)]).toEqual([]);
    const bands = stepsOf(id).flatMap(({ col, lane, co }) => {
      const { kanban = {} } = (co as { target?: { kanban?: object } } | undefined)?.target ?? {};
      return [col, lane, ...Object.values(kanban)];
    });
    // Columns and lanes are categories of the sample, so these names must be found whole, not just
    // as a part.
    expect(categories).toEqual(expect.arrayContaining(bands.map(spoken).filter(Boolean)));

    // A name without its emoji is no part of another one, which doesn't just end otherwise either.
    const alike = (texts: string[]) =>
      texts
        .map((text) => text.replace(/^\P{L}+/u, '').toLowerCase())
        .filter(
          (text) =>
            texts.filter((other) => other.toLowerCase().includes(text.slice(0, Math.max(4, text.length - 2))))
              .length > 1,
        );
    // Each text finds itself, so more than one match means that another is too close. What is
    // compared is the beginning without the last two letters, but at least four: `permits` is
    // looked for as `permi`, which `permit` contains, too.
    expect(alike(all)).toEqual([]);
    expect(alike(categories)).toEqual([]);
  });

  it('names the parts of the campus in the example of the outlined text as elsewhere', async () => {
    setLanguage(language);
    const { names, relations } = await readExample();
    const campus = await readGraph(campusProjectData());
    // The campus may have more items than the example, but not the other way round.
    expect(campus.names).toEqual(expect.arrayContaining(names));
    const joins = (from: TourText, to: TourText) =>
      relations.some((line) => line.includes(`${translate(from)} -`) && line.endsWith(translate(to)));
    // Lines across the tree, which the tours show.
    expect(joins('ha_s_foundation', 'ha_s_permit') && joins('ha_s_sensors', 'ha_s_datacenter')).toBe(true);
  });

  it('gives notes that name the items of the campus', async () => {
    setLanguage(language);
    // Nodes without a note give an empty text, which keeps the positions, so `notes[0]` belongs to
    // the first node.
    const notes = campusProjectDataWithNotes().nodes!.map(({ note = '' }) => note);
    expect(notes.filter(Boolean)).toHaveLength(4);
    // Double braces would be a placeholder that was never filled.
    expect(notes.join()).not.toContain('{{');
    expect(notes[0]).toContain(translate('ha_s_construction'));
  });

  it('joins the samples as the tours tell it', async () => {
    setLanguage(language);
    const say = (key: string) => translate(key);
    const solar = await readSolarPower();
    // The names of the list and those that only the table adds. If a row failed to match its item
    // in the list, there would be more.
    expect(solar.names).toHaveLength(7 + 3 + 2);
    expect(solar.relations).toContain(
      `🏢 ${say('ha_s_imp_bipv')} -${say('ha_s_imp_feeds')}> 🔋 ${say('ha_s_imp_battery')}`,
    );
    const { relations } = await readFlowchart();
    const leads = (from: string, kind: string, to: string) =>
      relations.some((line) => {
        // Where the kind is another one, nothing is split and `after` is undefined, so the line
        // doesn't count. `A -yes> B` gives `A` and `B` for `yes`.
        const [before, after] = line.split(` -${kind}> `);
        return before!.includes(say(from)) && after?.includes(say(to));
      });
    expect(leads('ha_s_fc_loopcond', 'loop', 'pc_call_command')).toBe(true);
    expect(leads('pc_call_command', 'callsubroutine', 'pc_function')).toBe(true);
    expect(leads('ha_s_fc_loopcond', 'endloop', 'ha_s_fc_decision')).toBe(true);
    expect(leads('ha_s_fc_decision', 'yes', 'ha_s_fc_approve')).toBe(true);
    expect(leads('ha_s_fc_decision', 'no', 'ha_s_fc_rework')).toBe(true);
    expect(leads('ha_s_fc_rework', 'next', 'ha_s_fc_commission')).toBe(true);
    expect(leads('ha_s_fc_calibrate', 'return', 'pc_return')).toBe(true);
  });

  it('finds the words that it marks and the beginnings that it types', () => {
    setLanguage(language);
    const contains = (text: TourText, ...parts: TourText[]) =>
      parts.every((part) => translate(text).includes(translate(part)));
    // These words are looked for within the text, so each translation has to contain them exactly.
    // Unlike in `find`, upper and lower case matter.
    expect(contains('ha_nt_write_text', 'ha_nt_link_word', 'ha_nt_extract_term')).toBe(true);
    expect(contains('ha_s_imp_note', 'ha_s_imp_term1', 'ha_s_imp_term2', 'ha_s_imp_term3')).toBe(true);
    const begins = (name: TourText, part: TourText) => translate(name).startsWith(translate(part));
    // What is typed here must be the start of the name; to occur somewhere in it is not enough.
    expect(begins('ha_s_datacenter', 'ha_nt_link_term')).toBe(true);
    expect(begins('ha_s_datacenter', 'ha_intro_search_term')).toBe(true);
    expect(begins('ha_s_opening', 'ha_3d_search_term')).toBe(true);
  });
});
