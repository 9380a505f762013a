import type { StringTable } from '../../core';

/** Texts, outlines, pseudocode and web sources that are imported, and the text document. */
export const strings = {
  import_webpage: { en: 'Import Webpage', de: 'Webseite importieren', es: 'Importar página web' },
  import_webpage_on_click: {
    en: 'Import Webpage when link is clicked',
    de: 'Webseite importieren, wenn ein Link angeklickt wird',
    es: 'Importar la página web al hacer clic en un enlace',
  },
  relation_name: { en: 'Relation Name', de: 'Name der Beziehung', es: 'Nombre de la relación' },
  import_webpage_error: {
    en: 'The requested URL was not found.',
    de: 'Diese Adresse wurde nicht gefunden.',
    es: 'No se ha encontrado esta dirección.',
  },
  record_without_preview: {
    en: 'The repository entry {{record}} has no preview file.',
    de: 'Der Repository-Eintrag {{record}} liefert keine Vorschaudatei.',
    es: 'La entrada {{record}} del repositorio no tiene vista previa.',
  },
  record_no_picture: {
    en: 'The repository entry {{record}} is no picture.',
    de: 'Der Repository-Eintrag {{record}} liefert kein Bild.',
    es: 'La entrada {{record}} del repositorio no es una imagen.',
  },
  loading_file: {
    en: 'Loading file {{current}} of {{total}}',
    de: 'Datei {{current}} von {{total}} wird geladen',
    es: 'Cargando el archivo {{current}} de {{total}}',
  },
  importing_image: {
    en: 'Importing image {{current}} of {{total}}',
    de: 'Bild {{current}} von {{total}} wird importiert',
    es: 'Importando la imagen {{current}} de {{total}}',
  },
  import_images_as_attachments: {
    en: 'Import images as attachments',
    de: 'Bilder als Anhänge importieren',
    es: 'Importar las imágenes como adjuntos',
  },

  add_wikidata_images_to_items: {
    en: 'Add Wikidata Images to Items',
    de: 'Elemente mit Wikidata bebildern',
    es: 'Añadir imágenes de Wikidata',
  },
  no_item_images_found: {
    en: 'No pictures were found for these items.',
    de: 'Zu diesen Elementen wurden keine Bilder gefunden.',
    es: 'No se encontraron imágenes para estos elementos.',
  },
  wikidata_import: { en: 'Wikidata Import', de: 'Wikidata-Import', es: 'Importar de Wikidata' },
  enter_sparql_query: {
    en: 'Enter SPARQL query',
    de: 'SPARQL-Abfrage eingeben',
    es: 'Escribe la consulta SPARQL',
  },
  create_and_test_it_here: {
    en: 'create and test it here',
    de: 'hier erstellen und testen',
    es: 'créala y pruébala aquí',
  },
  wikidata_query_running: {
    en: 'Wikidata query is running, please wait',
    de: 'Die Wikidata-Abfrage läuft, bitte warten',
    es: 'La consulta a Wikidata está en marcha, espera un momento',
  },
  wikidata_no_answer: {
    en: 'Wikidata gave no result for this query. Test the query there, or try again later.',
    de: 'Wikidata hat auf diese Abfrage kein Ergebnis geliefert. Teste die Abfrage dort oder versuche es später noch einmal.',
    es: 'Wikidata no ha dado ningún resultado. Prueba la consulta allí o vuelve a intentarlo más tarde.',
  },
  wikidata_query_failed: {
    en: 'Query {{current}} of {{total}} gave no result, so the import ended there. What came before it was imported.',
    de: 'Abfrage {{current}} von {{total}} hat kein Ergebnis geliefert, deshalb endete der Import dort. Was davor kam, ist importiert.',
    es: 'La consulta {{current}} de {{total}} no ha dado resultado y la importación ha terminado ahí. Lo anterior está importado.',
  },
  wikidata_skipped_values: {
    en: 'Values not imported',
    de: 'Nicht importierte Werte',
    es: 'Valores no importados',
  },
  wikidata_skipped_bc: {
    en: '{{count}} date(s) before Christ were not stored as user data. A negative year cannot be compared as text.',
    de: '{{count}} Daten vor Christus wurden nicht als Datenfelder gespeichert: Negative Jahre lassen sich nicht als Text vergleichen.',
    es: '{{count}} fechas antes de Cristo no se han guardado como datos: un año negativo no se puede comparar como texto.',
  },
  wikidata_skipped_uri: {
    en: '{{count}} user data value(s) pointed to another entity. Such references belong in the diagram as a relation and were not stored.',
    de: '{{count}} Werte von Datenfeldern verwiesen auf ein anderes Objekt. Solche Verweise gehören als Beziehung ins Diagramm und wurden nicht gespeichert.',
    es: '{{count}} valores remitían a otra entidad. Esas referencias van en el diagrama como relación y no se han guardado.',
  },
  wikidata_example: {
    en: `The following prefixes must be used for SPARQL variables in the SELECT statement:
i_ : item
ic_ : item category, the column values are ignored, only the column header is relevant
in_ or i_XXXLabel or ic_XXXLabel: item name
id_ or i_XXXDescription or ic_XXXDescription: item description
iu_ : item url
ii_ : item image
idi_ : item description image
ud_ : user data field of the item, stored in its properties and shown in the timeline
udp_ : precision of a user data date field (Wikidata wikibase:timePrecision)
rn_ : relation name
rn_t_ : relation name for a table relation
rc_ : relation category
The columns in the SELECT statement must have the following order (the values in round brackets are optional)
?i_item1 (?ic_item1) (?in_item1) (?id_item1) (?iu_item1) (?ii_item1) (?ud_field1 ?udp_field1 ...) (?rn_relation1) (?rc_relation1) ?i_item2 (?ic_item2) ... (?rn_relation2) (?i_item3) ...
This SELECT statement connects item1 through relation1 with item2 and through relation 2 with item3
One result row can connect item1 with any number of other items
A literal value belongs into a user data field, a reference to another entity into a relation
A line starting with the comment #query can be used to separate many queries`,
    de: `Die Variablen in der SELECT-Anweisung müssen mit einem dieser Kürzel beginnen:
i_ : Element
ic_ : Elementkategorie, es zählt nur der Name der Spalte, nicht ihre Werte
in_ oder i_XXXLabel oder ic_XXXLabel: Name des Elements
id_ oder i_XXXDescription oder ic_XXXDescription: Beschreibung des Elements
iu_ : Link des Elements
ii_ : Bild des Elements
idi_ : Bild in der Beschreibung des Elements
ud_ : Datenfeld des Elements, wird auf der Zeitleiste gezeigt
udp_ : Genauigkeit eines Datums (wikibase:timePrecision)
rn_ : Name der Beziehung
rn_t_ : Name einer Beziehung, die als Tabellenzeile gezeigt wird
rc_ : Kategorie der Beziehung
Die Spalten müssen in dieser Reihenfolge stehen (was in Klammern steht, kann fehlen):
?i_item1 (?ic_item1) (?in_item1) (?id_item1) (?iu_item1) (?ii_item1) (?ud_field1 ?udp_field1 ...) (?rn_relation1) (?rc_relation1) ?i_item2 (?ic_item2) ... (?rn_relation2) (?i_item3) ...
Diese SELECT-Anweisung verbindet item1 durch relation1 mit item2 und durch relation2 mit item3
Eine Ergebniszeile kann item1 mit beliebig vielen Elementen verbinden
Ein einfacher Wert gehört in ein Datenfeld, ein Verweis auf ein anderes Objekt in eine Beziehung
Eine Zeile, die mit #query beginnt, trennt mehrere Abfragen`,
    es: `Las variables de la instrucción SELECT deben empezar por uno de estos prefijos:
i_ : elemento
ic_ : categoría del elemento, solo cuenta el nombre de la columna, no sus valores
in_ o i_XXXLabel o ic_XXXLabel: nombre del elemento
id_ o i_XXXDescription o ic_XXXDescription: descripción del elemento
iu_ : enlace del elemento
ii_ : imagen del elemento
idi_ : imagen en la descripción del elemento
ud_ : campo de datos del elemento, se muestra en la línea de tiempo
udp_ : precisión de una fecha (wikibase:timePrecision)
rn_ : nombre de la relación
rn_t_ : nombre de una relación que se muestra como fila de tabla
rc_ : categoría de la relación
Las columnas deben seguir este orden (lo que está entre paréntesis puede faltar):
?i_item1 (?ic_item1) (?in_item1) (?id_item1) (?iu_item1) (?ii_item1) (?ud_field1 ?udp_field1 ...) (?rn_relation1) (?rc_relation1) ?i_item2 (?ic_item2) ... (?rn_relation2) (?i_item3) ...
Esta instrucción SELECT une item1 mediante relation1 con item2 y mediante relation2 con item3
Una fila del resultado puede unir item1 con cualquier número de elementos
Un valor simple va en un campo de datos, una referencia a otra entidad en una relación
Una línea que empieza por #query separa varias consultas`,
  },

  import_wikipedia_articles: {
    en: 'Import Wikipedia articles',
    de: 'Wikipedia-Artikel importieren',
    es: 'Importar artículos de Wikipedia',
  },
  insert_wikipedia_articles_btn: {
    en: 'Wikipedia Articles',
    de: 'Wikipedia-Artikel',
    es: 'Artículos de Wikipedia',
  },
  complete_items_with_wikipedia: {
    en: 'Complete Items with Wikipedia',
    de: 'Elemente mit Wikipedia ergänzen',
    es: 'Completar elementos con Wikipedia',
  },
  wiki_project: { en: 'Project', de: 'Projekt', es: 'Proyecto' },
  results: { en: 'Results', de: 'Ergebnisse', es: 'Resultados' },
  language_code: { en: 'Language Code', de: 'Sprachkürzel', es: 'Código de idioma' },
  language_code_description: {
    en: 'en (English), de (German), fr (France)...',
    de: 'de (Deutsch), en (Englisch), fr (Französisch)...',
    es: 'es (español), en (inglés), fr (francés)...',
  },
  import_wikipedia_download_images: {
    en: 'Download images for offline mode / printing',
    de: 'Bilder herunterladen, um sie offline zu sehen und zu drucken',
    es: 'Descargar las imágenes para verlas sin conexión e imprimirlas',
  },
  loading_article: {
    en: 'Loading article {{current}} of {{total}}',
    de: 'Artikel {{current}} von {{total}} wird geladen',
    es: 'Cargando el artículo {{current}} de {{total}}',
  },
  wiki_enter_text: {
    en: 'Type what you are looking for.',
    de: 'Gib ein, wonach du suchst.',
    es: 'Escribe lo que buscas.',
  },
  wiki_searching: { en: 'Searching ...', de: 'Suche läuft ...', es: 'Buscando...' },
  wiki_nothing_found: {
    en: 'No articles were found.',
    de: 'Es wurden keine Artikel gefunden.',
    es: 'No se han encontrado artículos.',
  },
  wiki_search_failed: {
    en: 'There is no answer at the moment. Check the language code and your connection, or try again later.',
    de: 'Im Moment kommt keine Antwort. Prüfe das Sprachkürzel und deine Verbindung oder versuche es später noch einmal.',
    es: 'Ahora mismo no hay respuesta. Comprueba el código de idioma y tu conexión, o inténtalo más tarde.',
  },
  wiki_choose_articles: {
    en: 'Tick at least one article.',
    de: 'Wähle mindestens einen Artikel aus.',
    es: 'Marca al menos un artículo.',
  },
  wiki_no_article: {
    en: 'None of the articles could be loaded, so nothing was changed. Please try again later.',
    de: 'Keiner der Artikel konnte geladen werden, es wurde nichts geändert. Bitte versuche es später noch einmal.',
    es: 'No se ha podido cargar ningún artículo y no ha cambiado nada. Inténtalo de nuevo más tarde.',
  },
  wiki_some_articles: {
    en: 'Articles were found for {{current}} of {{total}}.',
    de: 'Für {{current}} von {{total}} wurden Artikel gefunden.',
    es: 'Se han encontrado artículos para {{current}} de {{total}}.',
  },
} satisfies StringTable;
