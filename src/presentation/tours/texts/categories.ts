import type { StringTable } from '../../../core';

export const categoriesTexts = {
  ha_t_cat_setup: { en: 'Who does what?', de: 'Wer macht was?', es: '¿Quién hace qué?' },
  ha_cat_setup: {
    en: 'It takes many people to build a new school: builders, lawyers, electricians. We bring in their plan, with a color for each group.',
    de: 'An einer neuen Schule bauen viele mit: Bauleute, Juristen, Elektriker. Wir holen uns ihren Plan, in dem jede Gruppe ihre Farbe hat.',
    es: 'Para levantar una escuela hace falta mucha gente: albañiles, abogados, electricistas. Traemos su plan, con un color para cada grupo.',
  },
  ha_t_cat_labels: {
    en: 'Names for the colors',
    de: 'Namen für die Farben',
    es: 'Nombres para los colores',
  },
  ha_cat_labels: {
    en: 'A color catches the eye, but who remembers what green means? Let every item show its category in words as well.',
    de: 'Farben fallen auf, aber wer weiß noch, was Grün heißt? Lass dir zu jedem Element auch den Namen der Kategorie zeigen.',
    es: 'Un color salta a la vista, pero ¿quién recuerda qué era el verde? Haz que cada elemento muestre también el nombre de su categoría.',
  },
  ha_h_cat_labels: {
    en: 'One click, and each item says what it belongs to.',
    de: 'Ein Klick, und jedes Element sagt, wozu es gehört.',
    es: 'Un clic, y cada elemento dice a qué pertenece.',
  },
  ha_t_cat_assign: {
    en: 'Into other hands',
    de: 'In andere Hände',
    es: 'En otras manos',
  },
  ha_cat_assign: {
    en: 'The builders put up the data center, but the electricians will look after it. So we hand it over to them, and it changes its color.',
    de: 'Die Bauleute stellen das Rechenzentrum hin, aber betreuen werden es die Elektriker. Also übergeben wir es ihnen, und es wechselt die Farbe.',
    es: 'Los albañiles levantan el centro de datos, pero lo cuidarán los electricistas. Así que se lo pasamos a ellos, y cambia de color.',
  },
  ha_h_cat_assign: {
    en: 'Each item has one category.',
    de: 'Jedes Element hat eine Kategorie.',
    es: 'Cada elemento tiene una categoría.',
  },
  ha_t_cat_colors: { en: 'One color for all', de: 'Eine Farbe für alle', es: 'Un color para todos' },
  ha_cat_colors: {
    en: 'Electricians in purple? Yellow suits them better, with black letters. Choose it for one of their items, and all the others follow.',
    de: 'Elektriker in Lila? Gelb mit schwarzer Schrift passt besser. Wähl es für eines ihrer Elemente, und alle anderen ziehen nach.',
    es: '¿Electricistas de morado? Les va mejor el amarillo, con letras negras. Elígelo para uno de sus elementos y los demás lo siguen.',
  },
  ha_h_cat_colors: {
    en: 'This colors the whole category.',
    de: 'Das färbt die ganze Kategorie.',
    es: 'Esto colorea toda la categoría.',
  },
  ha_t_cat_tags: {
    en: 'A sticky note on top',
    de: 'Ein Klebezettel obendrauf',
    es: 'Y una etiqueta encima',
  },
  ha_cat_tags: {
    en: 'The foundation belongs to the builders, and it’s urgent, too. For such extras there are tags. An item can have as many as you like.',
    de: 'Das Fundament ist Sache der Bauleute, und dringend ist es auch noch. Für solche Zusätze gibt es Schlagwörter, so viele du willst.',
    es: 'Los cimientos son cosa de los albañiles y, además, corren prisa. Para eso están las etiquetas: pon todas las que quieras.',
  },
  ha_h_cat_tags: {
    en: 'The category says what it is, tags say what else matters.',
    de: 'Die Kategorie sagt, was es ist. Schlagwörter sagen, was noch zählt.',
    es: 'La categoría dice qué es; las etiquetas, qué más importa.',
  },
  ha_t_cat_panel: {
    en: 'Everything of one kind',
    de: 'Alles von einer Sorte',
    es: 'Todo lo del mismo tipo',
  },
  ha_cat_panel: {
    en: 'What do the builders have to do? And what’s urgent? Choose a category or a tag, and you get the list.',
    de: 'Was haben die Bauleute zu tun? Und was ist dringend? Wähl eine Kategorie oder ein Schlagwort, und du bekommst die Liste.',
    es: '¿Qué les toca a los albañiles? ¿Y qué urge? Elige una categoría o una etiqueta y tendrás la lista.',
  },
  ha_h_cat_panel: {
    en: 'First what the builders do …',
    de: 'Erst, was die Bauleute machen …',
    es: 'Primero, lo que hacen los albañiles…',
  },
  ha_h_cat_panel_tag: {
    en: '… then what’s urgent, no matter for whom.',
    de: '… dann, was dringend ist, egal für wen.',
    es: '… luego lo que urge, sea de quien sea.',
  },
  ha_t_cat_navigate: {
    en: 'Fly from one to the next',
    de: 'Von einem zum nächsten',
    es: 'De uno a otro, volando',
  },
  ha_cat_navigate: {
    en: 'The list is a travel guide, too. Click on an entry, and the 3D view flies to it.',
    de: 'Die Liste ist auch ein Reiseführer. Klick auf einen Eintrag, und die 3D-Ansicht fliegt hin.',
    es: 'La lista también es una guía de viaje. Haz clic en una entrada y la vista 3D vuela hasta ella.',
  },
  ha_h_cat_navigate: {
    en: 'Three stops on our round trip',
    de: 'Drei Stationen auf unserer Rundreise',
    es: 'Tres paradas en nuestra ruta',
  },
  ha_t_cat_filter: { en: 'Leave something out', de: 'Etwas weglassen', es: 'Dejar algo fuera' },
  ha_cat_filter: {
    en: 'The builders don’t need to see what the press office does. One click hides it, another one brings it back.',
    de: 'Was die Pressestelle macht, müssen die Bauleute nicht sehen. Ein Klick blendet es aus, ein zweiter holt es zurück.',
    es: 'Los albañiles no necesitan ver lo que hace Comunicación. Un clic lo oculta y otro lo recupera.',
  },
  ha_h_cat_filter: {
    en: 'Click on what you don’t want to see.',
    de: 'Klick auf das, was du nicht sehen willst.',
    es: 'Haz clic en lo que no quieras ver.',
  },
  ha_t_cat_isolate: { en: 'Only what’s urgent', de: 'Nur das Dringende', es: 'Solo lo urgente' },
  ha_cat_isolate: {
    en: 'Monday morning, little time: what can’t wait? Turn the filter around, and only what you choose stays on the screen.',
    de: 'Montagmorgen, wenig Zeit: Was kann nicht warten? Dreh den Filter um, dann siehst du nur noch, was du wählst.',
    es: 'Lunes por la mañana, poco tiempo: ¿qué no puede esperar? Dale la vuelta al filtro y solo verás lo que elijas.',
  },
  ha_h_cat_isolate: {
    en: 'First hide everything, then choose what may stay.',
    de: 'Erst alles ausblenden, dann wählen, was bleiben darf.',
    es: 'Primero oculta todo; luego elige qué se queda.',
  },
  ha_t_cat_try: { en: 'Your turn', de: 'Jetzt du', es: 'Te toca' },
  ha_cat_try: {
    en: 'Tag what you think is urgent, or give a group another color. Then try out what the filter does with it.',
    de: 'Was kommt dir noch dringend vor? Gib ihm das Schlagwort, oder färb eine Gruppe um. Und dann spiel mit dem Filter.',
    es: '¿Qué más te parece urgente? Ponle la etiqueta, o cambia el color de un grupo. Y luego juega con el filtro.',
  },
  ha_t_cat_end: { en: 'Everything in its place', de: 'Alles an seinem Platz', es: 'Cada cosa en su sitio' },
  ha_cat_end: {
    en: 'You don’t have to plan this beforehand. Begin without categories, and add them when you wish you could filter.',
    de: 'Vorher planen musst du das nicht. Fang ohne Kategorien an und ergänze sie, sobald du gern filtern würdest.',
    es: 'No hace falta planearlo antes. Empieza sin categorías y añádelas cuando eches de menos un filtro.',
  },
} satisfies StringTable;
