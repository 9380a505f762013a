/** What a host gives the component at its creation, over these defaults. */
export interface ComponentOptions {
  /** Full-page mode from the start. */
  fullscreen: boolean;
  /** Limits of the view; -1: not set. */
  maxitems: number;
  detaillevel: number;
  maxchildspernodelevel1: number;
  maxchildspernodelevel2: number;
  maxchildspernodelevel3: number;
  maxchildspernodelevel4: number;
  showcategories: boolean;
  shownotetag: boolean;
  showdescriptiontag: boolean;
  showmorerelationcount: boolean;
  showhiddenrelationcount: boolean;
  showitemshift: boolean;
  editmode: boolean;
  /** Note panel: 2 open, 1 closed, 0 or less without a button. */
  textnote: number;
  knowledgebasegallery: boolean;
  aiagent: boolean;
  importexport: boolean;
  wikipediaimport: boolean;
  wikidataimport: boolean;
  webpageimport: boolean;
  updatesidegallerycallback: (() => void) | null;
  downloadbutton: boolean;
  /** Size of the element while it does not fill the page. */
  width: string;
  height: string;
  zoomfact: number;
  stretchfact: number;
  rotation: number;
  perspective: number;
  language: string;
  /** Id of the knowledge base, sent with every request about it. */
  database: string;
  /** First root on the web, when the history has none; and the text to search when there is no id. */
  rootitemid: number;
  rootitemname: string;
  baseurl: string;
  scriptextension: string;
  htmldir: string;
  /** Markup at the foot of the diagram. */
  legalnotice: string;
  extraurlparams: string;
}

export const defaultOptions: ComponentOptions = {
  fullscreen: false,
  maxitems: -1,
  detaillevel: -1,
  maxchildspernodelevel1: -1,
  maxchildspernodelevel2: -1,
  maxchildspernodelevel3: -1,
  maxchildspernodelevel4: -1,
  showcategories: false,
  shownotetag: false,
  showdescriptiontag: false,
  showmorerelationcount: false,
  showhiddenrelationcount: false,
  showitemshift: false,
  editmode: false,
  textnote: 1,
  knowledgebasegallery: false,
  aiagent: false,
  importexport: false,
  wikipediaimport: false,
  wikidataimport: false,
  webpageimport: false,
  updatesidegallerycallback: null,
  downloadbutton: false,
  width: '1020px',
  height: '750px',
  zoomfact: 1,
  stretchfact: 1,
  rotation: 0,
  perspective: 0,
  language: 'en',
  database: 'sqlite://knowledgebase.qdb',
  rootitemid: -1,
  rootitemname: '',
  baseurl: '',
  scriptextension: '.php',
  htmldir: 'html/',
  legalnotice: '',
  extraurlparams: '',
};
