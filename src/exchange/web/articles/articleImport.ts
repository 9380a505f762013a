import type { Grix } from '../../../component';
import {
  cancelRequested,
  endProgress,
  HostError,
  isRichLabel,
  nameSimilarity,
  setCancelRequested,
  showNotice,
  showProgress,
  translate,
  withWaitScreen,
} from '../../../core';
import type { JsonGraph } from '../../json/graph';
import { type GraphIds, importJsonGraph } from '../../json/importJsonGraph';
import { toLabelText } from '../foreignText';
import { fetchPicture } from '../pictures';
import { workThrough } from '../workers';
import {
  type ArticlePicture,
  articleDescription,
  articleLines,
  articleName,
  articleNote,
  snippetText,
} from './articleTexts';
import type { Wiki, WikiImage } from './wikiApi';

/** An article to import. */
export interface WantedArticle {
  title: string;
  /** HTML of the search hit, if it came from one. */
  snippet?: string;
  /** The stored item that it completes. */
  item?: number;
}

type ArticleImage = WikiImage & { data?: string };

interface Article extends WantedArticle {
  id: string;
  lines: string[];
  address: string;
  images: ArticleImage[];
  /** The first picture in a larger size. */
  attachment?: string;
}

interface ArticleImportOptions {
  wiki: Wiki;
  /** Item that the new ones are joined to, -1 for none. */
  hub: number;
  downloadImages: boolean;
  asAttachments: boolean;
}

const mostPictures = 4;
const smallestPicture = 10_000;
const picturePauses = [5_000, 5_000];
/** Widths in which the service keeps pictures ready. */
const readyWidths = [20, 40, 60, 120, 250, 330, 500, 960, 1280];

const byLikeness = (name: string) => (a: string, b: string) =>
  nameSimilarity(b, name) - nameSimilarity(a, name);

/** Whether a title is another way to write a name, and not that of something wider. */
function isSameThing(title: string, name: string): boolean {
  const [a, b] = [title.toLowerCase(), name.toLowerCase()];
  const isPart = a.includes(b) || b.includes(a);
  return isPart && Math.max(a.length, b.length) < 1.25 * Math.min(a.length, b.length);
}

/** The pictures that belong to the article most: no drawings of the site itself, no sound. */
async function findPictures(wiki: Wiki, images: string[], name: string): Promise<WikiImage[]> {
  const order = byLikeness(name);
  const found = await wiki.getImages([...images].sort(order).slice(0, mostPictures));
  return found
    .filter(({ size, address }) => size > smallestPicture && !/\.svg$/i.test(address))
    .sort((a, b) => order(a.title, b.title));
}

function largerAddress({ thumbnail, fullWidth }: WikiImage): string {
  const width = readyWidths.findLast((each) => each < (fullWidth || Number.POSITIVE_INFINITY));
  return width ? thumbnail.replace(/\/\d+px-([^/]*)$/, `/${width}px-$1`) : thumbnail;
}

const toPicture = ({ data, thumbnail, width, height, description }: ArticleImage): ArticlePicture => ({
  source: data ?? thumbnail,
  width,
  height,
  description,
});

/** Loads articles of a wiki and makes items of them, as one undo step. */
class ArticleImport {
  readonly #grix: Grix;
  readonly #options: ArticleImportOptions;
  readonly #articles: Article[];
  readonly #undoText = translate('import_wikipedia_articles');

  constructor(grix: Grix, wanted: readonly WantedArticle[], options: ArticleImportOptions) {
    this.#grix = grix;
    this.#options = options;
    this.#articles = wanted.map((article, index) => ({
      ...article,
      id: article.item === undefined ? `article${index}` : String(article.item),
      lines: [],
      address: '',
      images: [],
    }));
  }

  /** False when no article could be had. */
  async run(): Promise<boolean> {
    setCancelRequested(false);
    await this.#loadArticles();
    const loaded = this.#articles.filter(({ lines }) => lines.length);
    if (!cancelRequested) await this.#loadPictures(loaded);
    endProgress();
    if (!loaded.length) return cancelRequested;
    if (loaded.length < this.#articles.length && !cancelRequested) {
      showNotice(translate('wiki_some_articles', { current: loaded.length, total: this.#articles.length }));
    }
    const isCompletion = loaded.every(({ item }) => item !== undefined);
    return importJsonGraph(this.#grix, this.#makeGraph(loaded), {
      undoText: this.#undoText,
      updateExisting: isCompletion,
      matchByName: !isCompletion,
      updateExistingRelationsByEndpoints: true,
      fillsGaps: true,
      nameFound: (id, name) => {
        const picture = this.#pictureInName(loaded.find((article) => article.id === id));
        return picture && !isRichLabel(name) ? articleName(name, picture) : undefined;
      },
      stayOnCurrentRoot: true,
      ...(this.#options.asAttachments && { complete: (itemIds) => this.#attach(loaded, itemIds) }),
    });
  }

  #loadArticles(): Promise<void> {
    const { wiki } = this.#options;
    const total = this.#articles.length;
    const progress = (done: number) =>
      showProgress(translate('loading_article', { current: Math.min(done + 1, total), total }));
    return workThrough(this.#articles, { workers: 3, gentle: true, progress }, async (article) => {
      if (article.item !== undefined) {
        const [hit] = (await wiki.search(article.title, 1)) ?? [];
        if (hit && isSameThing(hit.title, article.title)) article.title = hit.title;
      }
      const page = await wiki.getArticle(article.title);
      if (!page || cancelRequested) return;
      article.images = await findPictures(wiki, page.images, page.mainImage || page.title);
      article.address = page.address;
      article.lines = articleLines(page.extract);
    });
  }

  #loadPictures(articles: readonly Article[]): Promise<void> {
    const { downloadImages, asAttachments } = this.#options;
    const downloads = articles.flatMap((article) => {
      const thumbnails = article.images.map((image) => ({
        addresses: [image.thumbnail],
        keep: (data: string) => {
          image.data = data;
        },
      }));
      const [first] = article.images;
      const larger = {
        addresses: first ? [...new Set([largerAddress(first), first.thumbnail])] : [],
        keep: (data: string) => {
          article.attachment = data;
        },
      };
      return [...(downloadImages ? thumbnails : []), ...(asAttachments && first ? [larger] : [])];
    });
    const total = downloads.length;
    const progress = (done: number) =>
      showProgress(translate('loading_image', { current: Math.min(done + 1, total), total }));
    return workThrough(downloads, { workers: 3, gentle: true, progress }, async ({ addresses, keep }) => {
      const data = await fetchPicture(addresses, picturePauses);
      if (data) keep(data);
    });
  }

  #pictureInName(article: Article | undefined): ArticlePicture | undefined {
    const first = article?.images[0];
    return first && !this.#options.asAttachments ? toPicture(first) : undefined;
  }

  #makeGraph(articles: readonly Article[]): JsonGraph {
    const hub = this.#options.hub >= 0 ? this.#options.hub : articles[0]!.id;
    const nodes = articles.map((article) => {
      const { id, title, item, lines, address, images } = article;
      const pictures = images.map(toPicture);
      const name = item === undefined ? title : title.replace(/ \(.*$/s, '');
      const picture = this.#pictureInName(article);
      return {
        id,
        label: picture ? articleName(name, picture) : toLabelText(name),
        description: articleDescription(lines, pictures.slice(1)),
        note: articleNote(lines, pictures),
        // Opens inside the application.
        url: /^https?:/i.test(address) ? `${address}§if` : undefined,
      };
    });
    const isNew = articles.filter(({ id, item }) => item === undefined && id !== hub);
    const edges = isNew.map(({ id, snippet = '' }) => {
      const description = toLabelText(snippetText(snippet));
      return { source: hub, target: id, ...(description && { description }) };
    });
    return { nodes, edges };
  }

  async #attach(articles: readonly Article[], itemIds: GraphIds): Promise<void> {
    const pictures = articles.flatMap(({ id, images, attachment }) => {
      const item = itemIds.get(id) ?? Number(id);
      if (!attachment || !(item >= 0)) return [];
      const { title, address } = images[0]!;
      const name = title.replace(/^[^:]*:/, '').replaceAll('_', ' ');
      return [{ item, data: attachment, name, address }];
    });
    if (!cancelRequested) await this.#grix.editing.attachPictures(pictures, this.#undoText);
  }
}

/** Imports articles. False when none of them could be had: nothing was changed. */
export async function importWikiArticles(
  grix: Grix,
  wanted: readonly WantedArticle[],
  options: ArticleImportOptions,
): Promise<boolean> {
  try {
    return await withWaitScreen(() => new ArticleImport(grix, wanted, options).run());
  } catch (error) {
    // The user was told.
    if (error instanceof HostError) return true;
    throw error;
  }
}
