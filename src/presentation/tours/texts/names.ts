import type { StringTable } from '../../../core';

/**
 * Names in the samples, by which the tours find things. None may be a part of another one of its sample, in no language.
 * The example of the outlined text names the campus and its parts in the same way.
 */
export const nameTexts = {
  ha_s_campus: { en: 'Riverside Campus', de: 'Campus am Fluss', es: 'Campus Ribera' },
  ha_s_campus_desc: {
    en: 'A new school, kept warm by its own data center',
    de: 'Eine neue Schule, geheizt vom eigenen Rechenzentrum',
    es: 'Una escuela nueva que se calienta con su propio centro de datos',
  },
  ha_s_legal: { en: 'Paperwork', de: 'Papierkram', es: 'Papeleo' },
  ha_s_legal_desc: {
    en: 'Everything that needs a stamp',
    de: 'Alles, was einen Stempel braucht',
    es: 'Todo lo que necesita un sello',
  },
  ha_s_permit: { en: 'Building Permit', de: 'Baugenehmigung', es: 'Licencia de obra' },
  ha_s_permit_desc: {
    en: 'Until it comes, no digger moves',
    de: 'Vorher rollt kein Bagger',
    es: 'Sin ella no se mueve ni una excavadora',
  },
  ha_s_construction: { en: 'Construction', de: 'Baustelle', es: 'Construcción' },
  ha_s_construction_desc: {
    en: 'From the first hole to the roof',
    de: 'Vom ersten Loch bis zum Dach',
    es: 'Del primer hoyo al tejado',
  },
  ha_s_foundation: { en: 'Foundation', de: 'Fundament', es: 'Cimientos' },
  ha_s_foundation_desc: {
    en: 'It carries everything else',
    de: 'Es trägt alles andere',
    es: 'Sostienen todo lo demás',
  },
  ha_s_datacenter: { en: 'Data Center', de: 'Rechenzentrum', es: 'Centro de datos' },
  ha_s_datacenter_desc: {
    en: 'Its waste heat warms the classrooms',
    de: 'Seine Abwärme heizt die Klassenzimmer',
    es: 'Su calor sobrante calienta las aulas',
  },
  ha_s_iot: { en: 'Smart Controls', de: 'Haustechnik', es: 'Domótica' },
  ha_s_iot_desc: {
    en: 'So that nobody heats an empty room',
    de: 'Damit niemand leere Räume heizt',
    es: 'Para que nadie caliente aulas vacías',
  },
  ha_s_sensors: { en: 'Sensors', de: 'Sensoren', es: 'Sensores' },
  ha_s_sensors_desc: {
    en: 'Warmth, light and air in every room',
    de: 'Wärme, Licht und Luft in jedem Raum',
    es: 'Calor, luz y aire en cada sala',
  },
  ha_s_cloud: { en: 'Online Service', de: 'Onlinedienst', es: 'Servicio en línea' },
  ha_s_cloud_desc: {
    en: 'Tells the caretaker before something breaks',
    de: 'Sagt dem Hausmeister Bescheid, bevor etwas kaputtgeht',
    es: 'Avisa al conserje antes de que algo se rompa',
  },
  ha_s_marketing: { en: 'Publicity', de: 'Werbung', es: 'Difusión' },
  ha_s_marketing_desc: {
    en: 'So that the whole town turns up',
    de: 'Damit die ganze Stadt kommt',
    es: 'Para que venga toda la ciudad',
  },
  ha_s_opening: { en: 'Grand Opening', de: 'Eröffnung', es: 'Inauguración' },
  ha_s_opening_desc: {
    en: 'With cake on the roof terrace',
    de: 'Mit Kuchen auf der Dachterrasse',
    es: 'Con tarta en la azotea',
  },

  ha_s_sitelogistics: { en: 'Crane', de: 'Kran', es: 'Grúa' },
  ha_s_sustainability: { en: 'Green Energy', de: 'Ökostrom', es: 'Energía verde' },
  ha_s_solar: { en: 'Solar Roof', de: 'Solardach', es: 'Techo solar' },

  ha_s_cat_lead: { en: 'Management', de: 'Leitung', es: 'Dirección' },
  ha_s_cat_build: { en: 'Builders', de: 'Bauleute', es: 'Albañiles' },
  ha_s_cat_iot: { en: 'Electricians', de: 'Elektriker', es: 'Electricistas' },
  ha_s_cat_legal: { en: 'Lawyers', de: 'Rechtsabteilung', es: 'Abogados' },
  ha_s_cat_mkt: { en: 'Press Office', de: 'Pressestelle', es: 'Comunicación' },
  ha_s_tag_critical: { en: 'Urgent', de: 'Dringend', es: 'Urgente' },

  ha_rel_label_req: { en: 'is required for', de: 'ist nötig für', es: 'hace falta para' },
  ha_rel_label_dep: { en: 'depends on', de: 'hängt ab von', es: 'depende de' },
  ha_rel_label_data: { en: 'report to', de: 'senden an', es: 'informan a' },

  ha_intro_search_term: { en: 'Data', de: 'Rech', es: 'Centro' },
  ha_3d_search_term: { en: 'Grand', de: 'Eröff', es: 'Inaug' },

  ha_s_kb_board: { en: 'Building Week', de: 'Bauwoche', es: 'Semana de obra' },
  ha_s_kb_cat_sprint: { en: 'Weekly Board', de: 'Wochenplan', es: 'Plan semanal' },
  ha_s_kb_todo: { en: 'To Do', de: 'Zu tun', es: 'Por hacer' },
  ha_s_kb_doing: { en: 'In Progress', de: 'In Arbeit', es: 'En marcha' },
  ha_s_kb_review: { en: 'To Check', de: 'Zu prüfen', es: 'Por revisar' },
  ha_s_kb_done: { en: 'Done', de: 'Fertig', es: 'Listo' },
  ha_s_kb_team_build: { en: 'Construction Team', de: 'Bauteam', es: 'Equipo de obra' },
  ha_s_kb_team_digital: { en: 'Tech Team', de: 'Technikteam', es: 'Equipo técnico' },
  ha_s_kb_team_comms: { en: 'Press Team', de: 'Presseteam', es: 'Equipo de prensa' },
  ha_s_kb_newcard: { en: '📶 Test the Wi-Fi', de: '📶 WLAN testen', es: '📶 Probar el wifi' },

  ha_s_wb_program: { en: 'Speeches', de: 'Reden', es: 'Discursos' },
  ha_s_wb_guests: { en: 'Guest List', de: 'Gästeliste', es: 'Lista de invitados' },
  ha_s_wb_press: { en: 'Newspaper', de: 'Zeitung', es: 'Periódico' },
  ha_s_wb_board: { en: 'Party Ideas', de: 'Ideen zur Feier', es: 'Ideas para la fiesta' },
  ha_s_wb_music: { en: 'School Band', de: 'Schulband', es: 'Banda escolar' },
  ha_s_wb_food: { en: 'Food Truck', de: 'Imbisswagen', es: 'Puesto de comida' },

  ha_s_imp_pv: { en: 'Power from Light', de: 'Strom aus Licht', es: 'Electricidad de la luz' },
  ha_s_imp_pv_desc: { en: 'photovoltaics', de: 'Photovoltaik', es: 'fotovoltaica' },
  ha_s_imp_cells: { en: 'Solar Cells', de: 'Solarzellen', es: 'Células solares' },
  ha_s_imp_cells_desc: {
    en: 'where light becomes electricity',
    de: 'hier wird Licht zu Strom',
    es: 'aquí la luz se vuelve corriente',
  },
  ha_s_imp_celltech: { en: 'Kind of Cell', de: 'Zellart', es: 'Tipo de célula' },
  ha_s_imp_mono: { en: 'Monocrystalline', de: 'Monokristallin', es: 'Monocristalina' },
  ha_s_imp_mono_desc: {
    en: 'cut from a single silicon crystal',
    de: 'aus einem einzigen Siliziumkristall geschnitten',
    es: 'cortada de un único cristal de silicio',
  },
  ha_s_imp_thin: { en: 'Thin Film', de: 'Dünnschicht', es: 'Capa fina' },
  ha_s_imp_thin_desc: {
    en: 'much thinner than a human hair',
    de: 'viel dünner als ein Haar',
    es: 'mucho más fina que un cabello',
  },
  ha_s_imp_grid: { en: 'Power Grid', de: 'Stromnetz', es: 'Red eléctrica' },
  ha_s_imp_grid_desc: {
    en: 'takes what’s left over at noon',
    de: 'nimmt, was mittags übrig bleibt',
    es: 'se lleva lo que sobra a mediodía',
  },
  ha_s_imp_battery: { en: 'Battery', de: 'Batterie', es: 'Batería' },
  ha_s_imp_battery_desc: {
    en: 'saves the sun for the evening',
    de: 'hebt die Sonne für den Abend auf',
    es: 'guarda el sol para la noche',
  },
  ha_s_imp_bipv: {
    en: 'Houses That Make Power',
    de: 'Häuser, die Strom machen',
    es: 'Casas que dan energía',
  },
  ha_s_imp_bipv_desc: {
    en: 'solar cells built into walls and roofs',
    de: 'Solarzellen in Wand und Dach eingebaut',
    es: 'con células integradas en paredes y tejados',
  },
  ha_s_imp_feeds: { en: 'charge', de: 'laden', es: 'cargan' },

  ha_s_imp_csv_module: { en: 'Solar Module', de: 'Solarmodul', es: 'Módulo solar' },
  ha_s_imp_csv_use: { en: 'Place', de: 'Einsatzort', es: 'Lugar de uso' },
  ha_s_imp_csv_uses: { en: 'works with', de: 'arbeitet mit', es: 'funciona con' },
  ha_s_imp_csv_suits: { en: 'made for', de: 'passt zu', es: 'va bien en' },
  ha_s_imp_m1: { en: 'Glass-Glass Module', de: 'Glas-Glas-Modul', es: 'Módulo vidrio-vidrio' },
  ha_s_imp_m1_desc: {
    en: 'Cells between two panes: daylight comes through the gaps',
    de: 'Zellen zwischen zwei Scheiben: Durch die Lücken kommt Tageslicht',
    es: 'Células entre dos cristales: por los huecos pasa la luz del día',
  },
  ha_s_imp_m2: { en: 'Solar Tile', de: 'Solarziegel', es: 'Teja solar' },
  ha_s_imp_m2_desc: {
    en: 'Keeps the rain out and makes power, too',
    de: 'Hält den Regen ab und macht nebenbei Strom',
    es: 'Protege de la lluvia y, además, produce electricidad',
  },
  ha_s_imp_m3: { en: 'Black Panel', de: 'Schwarze Platte', es: 'Panel negro' },
  ha_s_imp_m3_desc: {
    en: 'One even surface, without a visible pattern of cells',
    de: 'Eine gleichmäßige Fläche, ohne sichtbares Zellmuster',
    es: 'Una superficie uniforme, sin dibujo de células a la vista',
  },
  ha_s_imp_facade: { en: 'Façade', de: 'Fassade', es: 'Fachada' },
  ha_s_imp_roof: { en: 'Rooftop', de: 'Hausdach', es: 'Cubierta' },

  ha_s_imp_note: {
    en: 'In 1839 Edmond Becquerel noticed that light can make electricity. In 1954 Bell Labs showed the first practical solar cell of silicon. Only four years later, Vanguard 1 carried solar cells into space.',
    de: '1839 bemerkte Edmond Becquerel, dass Licht Strom erzeugen kann. 1954 zeigten die Bell Labs die erste brauchbare Solarzelle aus Silizium. Nur vier Jahre später trug Vanguard 1 Solarzellen ins All.',
    es: 'En 1839, Edmond Becquerel observó que la luz puede producir electricidad. En 1954, los Bell Labs presentaron la primera célula solar práctica de silicio. Solo cuatro años después, el Vanguard 1 llevó células solares al espacio.',
  },
  ha_s_imp_term1: { en: 'Edmond Becquerel', de: 'Edmond Becquerel', es: 'Edmond Becquerel' },
  ha_s_imp_term2: { en: 'Bell Labs', de: 'Bell Labs', es: 'Bell Labs' },
  ha_s_imp_term3: { en: 'Vanguard 1', de: 'Vanguard 1', es: 'Vanguard 1' },
  /** Title of an article in each of these languages. */
  ha_s_imp_wiki_term: { en: 'Michael Faraday', de: 'Michael Faraday', es: 'Michael Faraday' },

  ha_s_fc_start: { en: 'Mount the sensors', de: 'Sensoren anbringen', es: 'Montar los sensores' },
  ha_s_fc_start_desc: { en: 'one in every room', de: 'einen in jedem Raum', es: 'uno en cada sala' },
  ha_s_fc_check: { en: 'Read all values', de: 'Alle Werte ablesen', es: 'Leer todos los valores' },
  ha_s_fc_check_desc: {
    en: 'and hold a good thermometer next to them',
    de: 'und ein gutes Thermometer danebenhalten',
    es: 'con un buen termómetro al lado',
  },
  ha_s_fc_loopcond: { en: 'one of them is wrong', de: 'einer davon falsch ist', es: 'alguno esté mal' },
  ha_s_fc_loopcond_desc: {
    en: 'as often as it takes',
    de: 'so oft wie nötig',
    es: 'tantas veces como haga falta',
  },
  ha_s_fc_func: { en: 'adjust', de: 'justieren', es: 'ajustar' },
  ha_s_fc_func_param: { en: 'sensor', de: 'Sensor', es: 'sensor' },
  ha_s_fc_call_desc: {
    en: 'there are instructions for it',
    de: 'dafür gibt es eine Anleitung',
    es: 'hay instrucciones para eso',
  },
  ha_s_fc_func_desc: {
    en: 'written once, used again and again',
    de: 'einmal aufgeschrieben, immer wieder benutzt',
    es: 'se escribe una vez y se usa siempre',
  },
  ha_s_fc_decision: {
    en: 'every room reports',
    de: 'alle Räume sich melden',
    es: 'todas las salas responden',
  },
  ha_s_fc_decision_desc: {
    en: 'Does every sensor answer?',
    de: 'Antwortet jeder Sensor?',
    es: '¿Contestan todos los sensores?',
  },
  ha_s_fc_approve: { en: 'Sign the record', de: 'Protokoll unterschreiben', es: 'Firmar el acta' },
  ha_s_fc_rework: { en: 'Write a list of faults', de: 'Mängelliste schreiben', es: 'Apuntar los fallos' },
  ha_s_fc_commission: {
    en: 'Switch on the heating',
    de: 'Heizung einschalten',
    es: 'Encender la calefacción',
  },
  ha_s_fc_commission_desc: {
    en: 'now the building knows how warm it is',
    de: 'jetzt weiß das Haus, wie warm es ist',
    es: 'ahora el edificio sabe qué temperatura tiene',
  },
  ha_s_fc_calibrate: { en: 'Turn the little screw', de: 'Am Schräubchen drehen', es: 'Girar el tornillito' },
  ha_s_fc_archive: { en: 'File the papers', de: 'Unterlagen ablegen', es: 'Archivar los papeles' },
} satisfies StringTable;
