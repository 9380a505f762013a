/** What the analysis knows of a language. */
interface LanguageData {
  /** Endings that words of one stem differ in, separated by blanks. */
  endings: string;
  /** Abbreviations without their last dot. */
  abbreviations: string;
  /** Words that lean on the next one by an apostrophe. */
  elisions?: RegExp;
}

export const languageData: Record<string, LanguageData> = {
  de: {
    endings: 'e n t em en er es et st te eln ern est nen',
    abbreviations:
      'bzw bspw d.h etc evtl geb ggf n.chr usw v.chr vgl z.b dr abb abs anm bsp bzgl ca gem hrsg i.a i.d.r i.v inkl ' +
      'insb lit max min mwst mio mrd nr p.a pos pp rd s.a s.o s.u tab tel tsd u.a u.e u.u vs z.t zzgl ziff',
  },
  en: {
    endings: "e f s y 's fe fs es ed is ve ies ves ing ten ping ning ging 't 'm 'd 're 've 'll",
    abbreviations:
      'mr ms mrs etc apt ave blvd dr ln mt st jr prof sr a.m p.m acct addr amt attn bros ca co corr dept dir e.g ed ' +
      'encl esp excl fig foll gen hr i.a i.e inc incl ltd mill no off nec oz poss ret s.o sth yd vs',
  },
  fr: {
    endings: 's au eau aux eaux al ail eu eux ou oux e er es ons ez ent é ais ait ions iez aient',
    abbreviations: 'app arr att ave ch cie co coup dpt mrs p.f.v s.p sim sol',
    elisions: /^(?:[cdjlmnst]|(?:jus|lors|puis|quel|quoi)?qu)'(?=.)/i,
  },
  es: {
    endings: 's es z ces ión iones ús uses ar o as a amos áis an er e emos éis en ir imos is',
    abbreviations:
      'a.m a.c aprox d da dr dra esq etc ing h p.ej prof profa sr sra srta tel av cta d.c dn dep dpto ej i.e hno izq ' +
      'p.a p.d p.p p.pa s.a s.l sta sto ud uds v.b vol',
  },
  it: {
    endings: 'o i a e co chi go ghi ca che ga ghe io iamo ate ano ete ono ite isco isci isce iscono',
    abbreviations:
      'es ecc etc dott g gg ing mons ogg prof sig sigg soc v acc br graz a.c all arch avv c.a c.m c.p c.so c.s c.v ' +
      'egr fatt int n.b p.c p.s p.v p.za prof.ssa s.a.s s.n.c v.s',
    elisions:
      /^(?:[cdlmnstv]|gl|un|(?:[dn]e|da|a|su)ll|que(?:ll|st)|be?ll|sant|com|dov|tutt|anch|senz)'(?=.)/i,
  },
};

export const splitWords = (text: string): string[] => text.toLowerCase().split(/\s+/).filter(Boolean);
