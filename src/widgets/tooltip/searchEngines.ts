/*
 * Lists the web searches that a search menu offers, in the order of its rows. Labels and addresses
 * both follow the user's language, which is asked for anew at each call.
 */
import { getLanguage, type Language } from '../../core';

/** Words that complete the names of the searches: books, articles, pictures, ... */
const kinds: Record<Language, readonly string[]> = {
  en: ['Books', 'Scholar', 'Images', 'Videos', 'News', 'Maps', 'Shopping'],
  de: ['Bücher', 'Scholar', 'Bilder', 'Videos', 'News', 'Maps', 'Shopping'],
  es: ['Libros', 'Académico', 'Imágenes', 'Vídeos', 'Noticias', 'Maps', 'Shopping'],
};

/** Address templates, "*u*" standing for the text to search, with their names in the user's language. */
export function searchEngines(): [template: string, label: string][] {
  const language = getLanguage();
  // Taken by position, so the words of each language in `kinds` must keep this same order.
  const [books, scholar, images, videos, news, maps, shopping] = kinds[language];
  // The search text has to stay last, because the Wikipedia entry adds a term to it: in German,
  // "Bach" gives "q=Bach+site:de.wikipedia.org". The entries with "&tbm=" only append another
  // parameter.
  const google = `https://www.google.com/search?hl=${language}&q=*u*`;
  return [
    [google, 'Google'],
    [`${google}+site:${language}.wikipedia.org`, 'Wikipedia'],
    [`${google}&tbm=bks`, `Google ${books}`],
    [`https://scholar.google.com/scholar?hl=${language}&q=*u*`, `Google ${scholar}`],
    [`${google}&tbm=isch`, `Google ${images}`],
    [`${google}&tbm=vid`, `Google ${videos}`],
    [`${google}&tbm=nws`, `Google ${news}`],
    [`https://www.google.com/maps/search/*u*?hl=${language}`, `Google ${maps}`],
    [`${google}&tbm=shop`, `Google ${shopping}`],
    [`https://www.bing.com/search?setlang=${language}&q=*u*`, 'Bing'],
    [`https://www.bing.com/images/search?setlang=${language}&q=*u*`, `Bing ${images}`],
    [`https://www.bing.com/videos/search?setlang=${language}&q=*u*`, `Bing ${videos}`],
    [`https://www.bing.com/news/search?setlang=${language}&q=*u*`, `Bing ${news}`],
    [`https://www.bing.com/maps?setlang=${language}&q=*u*`, `Bing ${maps}`],
  ];
}
