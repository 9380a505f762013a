import { requestJson } from '../remoteFile';

/** Wiki projects in the order of their stored numbers. */
export const wikiProjects = [
  'Wikipedia',
  'Wikinews',
  'Wikivoyage',
  'Wikibooks',
  'Wikiversity',
  'Wikiquote',
  'Wikisource',
  'Wiktionary',
];

/** Kinds of pages that are no articles about a thing: lists, disambiguations, names, works of art and the like. */
const excludedKinds = new Set(
  (
    'Q27318 Q82545 Q5965902 Q131661 Q464859 Q12178 Q1049294 Q7084478 Q190845 Q209015 Q10781 Q8398 Q1484896 ' +
    'Q464215 Q101017 Q9381 Q1461028 Q1403876 Q2064997 Q48277 Q1381969 Q1367548 Q839512 Q11341 Q43477 Q2494135 ' +
    'Q1259942 Q1744361 Q877615 Q127351 Q21129531 Q8396 Q5873 Q225833 Q8394 Q4620674 Q2122 Q10816 Q7675376 ' +
    'Q1191660 Q10832 Q2349 Q2576697 Q4869070 Q1288275 Q5288280 Q1052700 Q219561 Q837322 Q17015701 Q1840469 Q291 ' +
    'Q608 Q48275 Q50641 Q1341495 Q1543632 Q2111 Q1073105 Q12152 Q47455 Q165632 Q12151 Q179313 Q433245 Q8410 ' +
    'Q185529 Q2000136 Q1777448'
  ).split(' '),
);

export interface WikiHit {
  title: string;
  /** HTML of the service. */
  snippet: string;
  pageid: number;
}

interface WikiPage {
  title: string;
  /** Plain text with headings between "=". */
  extract: string;
  address: string;
  /** Title of the page's own picture, and of all. */
  mainImage: string;
  images: string[];
}

export interface WikiImage {
  title: string;
  /** Bytes. */
  size: number;
  address: string;
  thumbnail: string;
  width: number;
  height: number;
  /** Of the whole picture. */
  fullWidth: number;
  description: string;
}

/** What services answer: nothing in it is certain. */
interface Reply {
  query?: {
    search?: Partial<WikiHit>[];
    pages?: Record<string, ReplyPage>;
  };
}
interface ReplyPage {
  title?: string;
  extract?: string;
  fullurl?: string;
  pageimage?: string;
  images?: { title?: string }[];
  pageprops?: { wikibase_item?: string };
  imageinfo?: {
    size?: number;
    duration?: number;
    url?: string;
    thumburl?: string;
    thumbwidth?: number;
    thumbheight?: number;
    width?: number;
    descriptionurl?: string;
  }[];
}

const listOf = <T>(value: T[] | undefined): T[] =>
  Array.isArray(value) ? value.filter((entry) => entry && typeof entry === 'object') : [];

const pagesOf = (reply: Reply | null): ReplyPage[] => listOf(Object.values(reply?.query?.pages ?? {}));

/** One language edition of a wiki project. */
export class Wiki {
  readonly #address: string;

  constructor(project: number, language: string) {
    const edition = language.trim().toLowerCase();
    const isCode = /^[a-z0-9-]+$/.test(edition);
    const name = wikiProjects[project]!.toLowerCase();
    this.#address = isCode ? `https://${edition}.${name}.org/w/api.php` : '';
  }

  async #ask(parameters: Record<string, string | number>): Promise<Reply | null> {
    if (!this.#address) return null;
    return (await requestJson(this.#address, {
      action: 'query',
      format: 'json',
      ...parameters,
    })) as Reply | null;
  }

  /** Articles about a text, best first; null when the service gave no answer. */
  async search(text: string, limit: number): Promise<WikiHit[] | null> {
    const parameters = { list: 'search', srnamespace: 0, srsearch: text, srwhat: 'text', srlimit: limit };
    const reply = await this.#ask({ ...parameters, srprop: 'snippet' });
    if (!Array.isArray(reply?.query?.search)) return null;
    const hits = listOf(reply.query.search).flatMap(({ title, snippet, pageid }): WikiHit[] =>
      title ? [{ title: String(title), snippet: String(snippet ?? ''), pageid: Number(pageid) }] : [],
    );
    if (!hits.length) return hits;
    const ids = hits.map(({ pageid }) => pageid).join('|');
    const kinds = await this.#ask({ pageids: ids, prop: 'pageprops', ppprop: 'wikibase_item' });
    const pages = kinds?.query?.pages ?? {};
    return hits.filter(({ pageid }) => !excludedKinds.has(pages[pageid]?.pageprops?.wikibase_item ?? ''));
  }

  /** An article by its title; undefined when there is none, or only a list of meanings. */
  async getArticle(title: string): Promise<WikiPage | undefined> {
    const reply = await this.#ask({
      prop: 'extracts|images|info|pageimages',
      titles: title,
      explaintext: '',
      imlimit: 'max',
      inprop: 'url',
    });
    const [page] = pagesOf(reply);
    const images = listOf(page?.images).map((image) => String(image.title ?? ''));
    if (!page?.extract || images[0]?.startsWith('File:Disambig')) return undefined;
    return {
      title: String(page.title ?? title),
      extract: String(page.extract),
      address: String(page.fullurl ?? ''),
      mainImage: String(page.pageimage ?? ''),
      images,
    };
  }

  /** What is known of some pictures, thumbnails 100 pixels high among it. */
  async getImages(titles: string[]): Promise<WikiImage[]> {
    if (!titles.length) return [];
    const parameters = { prop: 'imageinfo', titles: titles.join('|'), iiprop: 'url|size', iiurlheight: 100 };
    return pagesOf(await this.#ask(parameters)).flatMap(({ title, imageinfo }): WikiImage[] => {
      const [info] = listOf(imageinfo);
      // Sound and films have a duration.
      if (!info?.size || info.duration || !info.url || !info.thumburl || !info.thumbheight) return [];
      return [
        {
          title: String(title ?? ''),
          size: Number(info.size),
          address: String(info.url),
          thumbnail: String(info.thumburl),
          width: Number(info.thumbwidth) || 100,
          height: Number(info.thumbheight),
          fullWidth: Number(info.width) || 0,
          description: String(info.descriptionurl ?? ''),
        },
      ];
    });
  }
}
