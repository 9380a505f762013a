import type { StringTable } from '../../core';

/** Scripts that drive the interface. */
export const strings = {
  run_script: { en: 'Run Script', de: 'Skript abspielen', es: 'Ejecutar guion' },
  rs_open_file: { en: 'Open script', de: 'Skript öffnen', es: 'Abrir guion' },
  rs_drop_file_here: {
    en: 'Drop a script here',
    de: 'Skript hier ablegen',
    es: 'Suelta aquí el guion',
  },
  rs_enter_data_direct: {
    en: 'or type the script',
    de: 'oder Skript eintippen',
    es: 'o escribe el guion',
  },
  script_no_list: {
    en: 'A script is a list of steps, in square brackets.',
    de: 'Ein Skript ist eine Liste von Schritten in eckigen Klammern.',
    es: 'Un guion es una lista de pasos entre corchetes.',
  },
  script_busy: {
    en: 'Another script is still running.',
    de: 'Es läuft noch ein anderes Skript.',
    es: 'Todavía se está ejecutando otro guion.',
  },
  script_missing: {
    en: 'The script stopped at step {{step}}: nothing here matches {{detail}}',
    de: 'Das Skript ist bei Schritt {{step}} stehen geblieben: Hier passt nichts zu {{detail}}',
    es: 'El guion se detuvo en el paso {{step}}: aquí nada coincide con {{detail}}',
  },
  script_timeout: {
    en: 'The script stopped at step {{step}}: it waited in vain for {{detail}}',
    de: 'Das Skript ist bei Schritt {{step}} stehen geblieben: Es hat vergeblich auf {{detail}} gewartet',
    es: 'El guion se detuvo en el paso {{step}}: esperó en vano a {{detail}}',
  },
  script_failed: {
    en: 'The script stopped at step {{step}}, which could not be done.',
    de: 'Das Skript ist bei Schritt {{step}} stehen geblieben, der nicht möglich war.',
    es: 'El guion se detuvo en el paso {{step}}, que no se pudo realizar.',
  },
  script_gap: {
    en: 'The script ran to its end, but “{{macro}}” in step {{step}} did only a part of its work.',
    de: 'Das Skript ist durchgelaufen, aber „{{macro}}“ in Schritt {{step}} hat nur einen Teil getan.',
    es: 'El guion llegó al final, pero «{{macro}}», en el paso {{step}}, solo hizo una parte.',
  },
} satisfies StringTable;
