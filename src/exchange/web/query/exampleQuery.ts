import { getLanguage, translate } from '../../../core';

/** A family with its dates, places and pictures: shows what columns can be called. */
export function exampleQuery(): string {
  const language = getLanguage();
  const explanation = translate('wikidata_example').replace(/^/gm, '# ');
  return `${explanation}
#
SELECT ?i_item ?i_itemLabel ?i_itemDescription ?ii_pic ?iu_enwiki ?ud_type ?ud_birth ?udp_birth ?ud_death ?udp_death ?ud_birthplace ?ud_deathplace ?rn_property1Label (?rn_property1Label as ?rc_property1Label) ?i_link1 ?rn_property2Label (?rn_property2Label as ?rc_property2Label) ?i_link2 ?rn_property3Label (?rn_property3Label as ?rc_property3Label) ?i_Spouse ?i_SpouseLabel ?i_SpouseDescription WHERE {
  wd:Q9682 wdt:P40* ?i_item.
  BIND("person" AS ?ud_type)
  OPTIONAL { ?i_item wdt:P18 ?ii_pic. }
  OPTIONAL { ?iu_enwiki schema:about ?i_item; schema:isPartOf <https://en.wikipedia.org/>. }
  OPTIONAL { ?i_item p:P569/psv:P569 [ wikibase:timeValue ?ud_birth; wikibase:timePrecision ?udp_birth ]. }
  OPTIONAL { ?i_item p:P570/psv:P570 [ wikibase:timeValue ?ud_death; wikibase:timePrecision ?udp_death ]. }
  OPTIONAL { ?i_item wdt:P19/rdfs:label ?ud_birthplace. FILTER(LANG(?ud_birthplace) = "${language}") }
  OPTIONAL { ?i_item wdt:P20/rdfs:label ?ud_deathplace. FILTER(LANG(?ud_deathplace) = "${language}") }
  OPTIONAL { ?i_item wdt:P22 ?i_link1. ?rn_property1 wikibase:directClaim wdt:P22. }
  OPTIONAL { ?i_item wdt:P25 ?i_link2. ?rn_property2 wikibase:directClaim wdt:P25. }
  OPTIONAL { ?i_item wdt:P26 ?i_Spouse. ?rn_property3 wikibase:directClaim wdt:P26. }
  SERVICE wikibase:label { bd:serviceParam wikibase:language "[AUTO_LANGUAGE],${language}". }
}
`;
}
