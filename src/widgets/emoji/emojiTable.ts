/**
 * The emoji of each group, one a line with its German, English and Spanish search words.
 * Made by scripts/makeEmojiTable.ts.
 */
export const emojiTable = {
  emoji_group_smileys: `
😀 grinsen lachen froh grinning face sonrisa reír feliz
😃 grinsendes gesicht großen augen fröhlich glücklich grinning face big eyes awesome cara sonriendo ojos grandes divertido risa
😄 grinsendes gesicht lachenden augen fröhlich geschlossen glücklich grinning face smiling eyes cara sonriendo ojos sonrientes abierta sonrisa
😁 strahlendes gesicht lachenden augen fröhlich grinsen happy beaming face smiling eyes cara radiante ojos sonrientes risa sonrisa
😆 grinsegesicht zugekniffenen augen geschlossen gesicht grinsen haha grinning squinting face closed eyes cara sonriendo ojos cerrados abierta boca risa
😅 grinsendes gesicht schweißtropfen lachen lustig lächeln mund grinning face sweat cold dejected excited cara sonriendo sudor frío risa
🤣 sich vor lachen boden wälzen gesicht haha hehe lol rolling floor laughing crying face cara revolviéndose risa carcajada ojos cerrados
😂 gesicht freudentränen fröhlich haha happy face tears joy crying feels cara llorando risa felicidad lágrima
🙂 leicht lächelndes gesicht smiley slightly smiling face happy cara sonriendo ligeramente sonrisa
🙃 umgekehrtes gesicht kopf lächeln smiley stehen upside down face hehe cara revés
😉 zwinkerndes gesicht auge flirten sexy smiley zudrücken winking face heartbreaker cara guiñando ojo guiño
😊 lächelndes gesicht lachenden augen erröten freude freundlich glücklich smiling face eyes blush cara feliz ojos sonrientes rubor sonrisa
😇 lächelndes gesicht heiligenschein brav engel glücklich lieb smiling face halo angelic angels cara sonriendo aureola sonrisa ángel
🥰 lächelndes gesicht herzen anhimmeln bewundern hdgdl hdl herzchen smiling face hearts adore crush cara sonriendo corazones adorar amor enamorada
😍 lächelndes gesicht herzförmigen augen glücklich herzen liebe smiling face heart eyes 143 bae cara sonriendo ojos corazón amor sonrisa
🤩 überwältigt aufgeregt augen gesicht grinsen smiley star struck excited eyes face cara sonriendo estrellas sonrisa
😘 kuss zuwerfendes gesicht flirten küsschen küssen lieb face blowing kiss adorbs bae cara lanzando beso
😗 küssendes gesicht flirten hdl knutsch kuss kissing face 143 date dating cara besando beso
😚 küssendes gesicht geschlossenen augen knutsch kuss küsschen kissing face closed eyes 143 bae blush cara besando ojos cerrados beso
😙 küssendes gesicht lächelnden augen flirten knutsch kuss kissing face smiling eyes 143 closed date cara besando ojos sonrientes beso sonrisa
🥲 lachendes gesicht träne berührt dankbar erleichtert freudenträne gerührt smiling face tear glad grateful cara sonriente lágrima agradecido aliviado emocionado
😋 sich lippen leckendes gesicht leckeres essen lächeln face savoring food delicious eat cara saboreando comida delicioso hambre rico
😛 gesicht herausgestreckter zunge bäh lachen lustig smiley face tongue awesome cool cara sacando lengua
😜 zwinkerndes gesicht herausgestreckter zunge auge herausstrecken smiley zudrücken winking face tongue crazy epic eye cara sacando lengua guiñando ojo guiño
🤪 irres gesicht augen groß klein zany face crazy eyes cara loco grande ojo pequeño
😝 gesicht herausgestreckter zunge zusammengekniffenen augen bäh ekel squinting face tongue closed eyes cara ojos cerrados lengua fuera sabor
🤑 gesicht dollarzeichen geld mund smiley money mouth face cara lengua dinero boca
🤗 gesicht umarmenden händen drücken smiley umarmung smiling face open hands hug cara manos abrazando abrazo sonrisa
🤭 verlegen kicherndes gesicht haha hand hihi huch face over mouth giggle giggling cara mano sobre boca ostras uy vaya
🤫 ermahnendes gesicht finger leise psst pst shushing face quiet shh cara pidiendo silencio callado
🤔 nachdenkendes gesicht fragen grübeln hm komisch thinking face chin consider cara pensativa duda pensando
🤐 gesicht reißverschlussmund geheimnis halten mund schweigen zipper mouth face keep cara boca cerrada cremallera
🤨 gesicht hochgezogenen augenbrauen argwöhnisch misstrauen skeptisch face raised eyebrow disapproval disbelief distrust cara ceja alzada desconfiado escéptico
😐 neutrales gesicht ausdruckslos kommentarlos smiley todernst face awkward blank deadpan cara inexpresivo
😑 ausdrucksloses gesicht kommentarlos selbstgefällig smiley unbeeindruckt expressionless face awkward dead cara sin expresión inexpresiva inexpresivo inexpresión
😶 gesicht ohne mund kein smiley sprachlos face without mouth awkward blank expressionless cara sin boca callado silencio
😏 süffisant lächelndes gesicht feixen flirten mundwinkel schief smirking face boss dapper cara sonriendo superioridad listillo
😒 verstimmtes gesicht langweilig smiley traurig unglücklich unzufrieden unamused face bored fine cara desaprobación insatisfacción rechazo
🙄 augen verdrehendes gesicht genervt meinetwegen nerv ohje face rolling eyes eyeroll cara ojos blanco frustración vueltos
😬 grimassen schneidendes gesicht peinlich smiley verziehen grimacing face awkward dentist cara haciendo mueca
😌 erleichtertes gesicht augen entspannt geschlossen smiley relieved face calm peace cara alivio aliviado
😔 nachdenkliches gesicht enttäuscht schrecklich smiley traurig pensive face awful bored dejected cara desanimada alicaído desanimado pensativo
😪 schläfriges gesicht gute müde nacht smiley sleepy face crying good cara sueño dormir
🤤 sabberndes gesicht smiley drooling face cara babeando baba
😴 schlafendes gesicht dösen einschlafen gute nacht gähnen sleeping face bedtime cara durmiendo dormido sueño zzz
😷 gesicht atemschutzmaske arzt bazillen erkältet krank face medical mask cold dentist dermatologist cara mascarilla médica enfermo malo máscara
🤒 gesicht fieberthermometer krank messen smiley thermometer face ill sick cara termómetro enfermo malo
🤕 gesicht kopfverband aua autsch schmerzen smiley face head bandage cara cabeza vendada dolor herida
🤢 würgendes gesicht ekel eklig erbrechen grün igitt nauseated face gross nasty cara náuseas vomitar
🤮 kotzendes gesicht brechen erbrechen krank schlecht face vomiting barf ew cara vomitando enfermo malo vomitar
🤧 niesendes gesicht erkältet erkältung gesundheit grippe hatschi sneezing face fever flu cara estornudando estornudar estornudo pañuelo
🥵 schwitzendes gesicht erhitzt fieber fiebrig heiß herausstrecken hot face dying feverish cara calor roja fiebre
🥶 frierendes gesicht bibbern blau eisig erfrieren frostig cold blue faced cara frío congelada congelado
🥴 schwindeliges gesicht angeheitert angeschwipst angetrunken benebelt berauscht beschwipst woozy face dizzy drunk eyes cara grogui atontado entonado intoxicado
😵 benommenes gesicht augen ko krank kreuze face crossed out eyes dead cara mareada mareo
🤯 explodierender kopf entsetzt geschockt gesicht schock exploding head blown explode cabeza explotando explosión
🤠 gesicht cowboyhut cowgirl hut smiley hat face cara sombrero vaquero vaquera
🥳 partygesicht aufgeregt feier fest fröhlich geburtstag gesicht partying face bday birthday celebrate cara fiesta capirote celebración gorro
😎 lächelndes gesicht sonnenbrille cool smiley smiling face sunglasses awesome beach bright cara sonriendo gafas sol guay
🤓 strebergesicht brille gesicht intelligent klug nerd schlau face brainy clever expert cara empollón friki friqui
🧐 gesicht monokel elegant reich smiley face monocle classy fancy cara monóculo aristocrático estirado
😕 verwundertes gesicht keine ahnung smiley traurig verwirrt confused face befuddled confusing cara confusión confuso
😟 besorgtes gesicht smiley sorgen traurig worried face anxious butterflies cara preocupada preocupación preocupado
🙁 betrübtes gesicht schade smiley traurig slightly frowning face cara ceño ligeramente fruncido
😮 gesicht offenem mund erstaunt omg schockiert face open mouth believe forgot cara boca abierta
😯 verdutztes gesicht erstaunt omg smiley sprachlos hushed face epic cara estupefacta alucinado estupefacto sorprendido
😲 erstauntes gesicht nee omg schockiert smiley astonished face cost cara asombrada alucinado asombrado pasmado
😳 errötetes gesicht großen augen erröten peinlich rot flushed face amazed awkward crazy cara sonrojada colorado sonrojado
🥺 bettelndes gesicht anflehen augen bitten pleading face begging big eyes cara suplicante implorar ojos adorables piedad
😦 entsetztes gesicht mund offen schockiert smiley frowning face open mouth caught cara ceño fruncido boca abierta
😨 ängstliches gesicht angst besorgt fearful face afraid anxious blame cara asustada asustado miedoso
😰 besorgtes gesicht schweißtropfen angstschweiß mund nervös anxious face sweat blue cold cara ansiedad sudor frío
😥 trauriges aber erleichtertes gesicht enttäuscht knapp schweiß sad but relieved face anxious call close cara triste pero aliviada aliviado decepcionado menos
😢 weinendes gesicht smiley traurig träne crying face awful cara llorando llorar lágrima triste
😭 heulendes gesicht flennen schluchzen smiley traurig loudly crying face bawling cara llorando fuerte llorar lágrima triste
😱 vor angst schreiendes gesicht munch omg panik face screaming fear epic cara gritando miedo asustado pánico
😣 entschlossenes gesicht ausdauernd durchhalten fokus konzentration konzentrieren persevering face concentrate concentration cara desesperada desesperación frustración
😞 enttäuschtes gesicht leider schade smiley traurig disappointed face awful blame dejected cara decepcionada decepcionado decepción
😓 bedrücktes gesicht schweiß angstschweiß augen geschlossen kopfschmerzen downcast face sweat close cold cara sudor frío
😩 erschöpftes gesicht fehlschlag hungrig müde nein weary face crying fail cara agotada agotado cansado
😫 müdes gesicht niesen smiley traurig tired face cost feels cara cansada cansado
🥱 gähnendes gesicht gelangweilt langweilig müde yawning face bedtime bored cara bostezo aburrido cansado dormido
😤 schnaubendes gesicht erleichtert gewonnen face steam nose anger angry cara resoplando cabreo enfado
😡 schmollendes gesicht rot angelaufener smiley enraged face anger angry cara cabreada cabreo enfadado furia
😠 verärgertes gesicht böse smiley wut wütend angry face anger blame cara enfadada enfadado histérico
🤬 gesicht symbolen über mund fluchen schimpfen schimpfwort smiley face symbols mouth censor cursing cussing cara símbolos boca maldecir palabrota
💀 totenkopf gesicht knochen märchen schädel tod skull body dead death calavera cara cuento monstruo muerte
👻 gespenst buh fantasy geist gesicht gruselig ghost boo creature excited fantasma cara criatura cuento monstruo
🤖 gesicht monster robotergesicht roboterkopf face cara monstruo
🙈 sich augen zuhaltendes affengesicht böse geheimnis gemein see no evil monkey embarrassed face mono ojos tapados cara mal prohibido
❤️ rotes herz red heart emotion love corazón rojo emoción
🧡 oranges herz liebe heart 143 corazón naranja emoción
💛 gelbes gefühl herzlich liebe yellow heart 143 cardiac emotion corazón amarillo emoción
💚 grünes herz gefühl liebe romantisch green heart 143 emotion corazón verde emoción
💙 blaues herz gefühl liebe romantisch blue heart 143 emotion corazón azul emoción
💜 lila herz gefühl hdl liebe purple heart 143 bestest emotion corazón morado emoción
🖤 schwarzes herz böse black heart evil corazón negro
💔 gebrochenes allein gefühl herzschmerz liebeskummer broken heart break crushed corazón roto emoción partido
💖 funkelndes herz aufregung gefühl glitzern liebe sparkling heart 143 emotion excited corazón brillante amor emoción`,
  emoji_group_people: `
👋 winkende hand wiedersehen bis später ciao guten tag waving bye cya g2g mano saludando agitar saludar saludo
🤚 hinten erhobener handrücken raised backhand dorso mano levantado
🖐️ hand gespreizten fingern fünf fingers splayed mano abierta dedo
✋ erhobene halt handfläche high five raised mano levantada choca esos cinco
👌 ok zeichen exzellent finger genial hand ordnung natürlich awesome bet dope señal aprobación mano
🤏 wenig geste betrag gering hand klein pinching amount bit fingers mano pellizcando pellizco poco poquito
✌️ victory geste sieg hand peace mano señal victoria
🤞 hand gekreuzten fingern crossed fingers dedos cruzados cruzar mano suerte
🤘 teufelsgruß corna finger hand heavy hörner mano horns haciendo signo cuernos dedo rock
🤙 ruf mich handzeichen anrufen call hang mano haciendo gesto llamar meñique pulgar
👈 links weisender zeigefinger finger handrückseite zeigen backhand index pointing left dorso mano índice izquierda dedo
👉 rechts weisender zeigefinger finger handrückseite zeigen backhand index pointing right dorso mano índice derecha dedo
👆 oben weisender zeigefinger hinten aufwärts finger handrücken handrückseite hier hinauf backhand index pointing up dorso mano índice hacia arriba apuntar dedo
👇 unten weisender zeigefinger abwärts finger handrücken handrückseite hinab hinunter backhand index pointing down dorso mano índice hacia abajo apuntar dedo
☝️ oben weisender zeigefinger vorne finger handvorderseite hier melden index pointing up dedo índice hacia arriba apuntar mano
👍 daumen hoch einverstanden finger gut thumbs up good hand like pulgar hacia arriba mano señal
👎 daumen runter hand unten schlecht thumbs down bad dislike pulgar hacia abajo mano señal
✊ erhobene faust hand kampf solidarität raised fist clenched puño alto cerrado mano puñetazo
👊 geballte faust bro hand korrekt oncoming fist absolutely agree boom puño cerrado puñetazo
👏 klatschende hände applaudieren beifall gratulation großartig gut clapping hands applause approval awesome manos aplaudiendo aplaudir palmas señal
🙌 zwei erhobene handflächen feiern geste hurra hände raising hands celebration gesture manos levantadas celebrando celebración gesto
👐 offene hände jazz umarmen umarmung open hands hug manos abiertas
🤲 handflächen oben beten gebet hände zusammen palms up together cupped dua hands palmas hacia arriba juntas oración
🤝 handschlag händeschütteln vereinbarung handshake agreement deal apretón manos acuerdo
🙏 zusammengelegte handflächen betend bitten danken gebet folded hands appreciate ask beg manos oración gracias orar
✍️ schreibende hand stift writing write mano escribiendo escribir lápiz
💪 angespannter bizeps arm bodybuilder bro fitnessstudio gewichtheben flexed biceps beast bench bíceps flexionado cómic fuerte
👂 ohr hören körperteil body ears hear oreja cuerpo
👃 nase körperteil riechen body noses nosey nariz cuerpo
🧠 gehirn hirn intelligent intelligenz klug schlau brain smart cerebro inteligente
👀 augen gesicht gucken schauen sehen eyes body face ojos cara
👄 mund kuss körperteil lippenstift mouth beauty body kiss boca labios
👶 baby gesicht jung kind kleinkind locke babies children goo bebé joven niño
👦 junge enkelsohn gesicht jünger kind boy bright eyed child niño joven
👧 mädchen enkeltochter gesicht jung jünger kind munter girl bright eyed child niña chica joven
👨 mann erwachsen gesicht bro hombre adulto
👩 frau erwachsen gesicht woman lady mujer adulta
👴 älterer mann alt erwachsen großeltern großvater mensch old adult bald elderly anciano hombre mayor
👵 ältere frau alt erwachsen großeltern großmutter mensch old woman adult elderly grandma anciana mayor mujer
👮 polizist beruf festnehmen gesetzeshüter gesicht polizei police officer apprehend arrest citation agente policía personas
👷 arbeit bauarbeiterin beruf construction worker build fix profesional construcción casco obrero trabajador
🤷 schulterzuckende egal gleichgültig keine ahnung schultern shrugging doubt dunno guess persona encogida hombros duda encogerse indiferencia
🙋 erhobenem arm aufzeigen drankommen drannehmen frage geste hand raising gesture here persona mano levantada feliz gesto levantar
🏃 laufende eilig joggen läufer running fast hurry marathon persona corriendo carrera deporte maratón
🚶 fußgängerin gehend walking amble gait hike persona caminando andar caminar
👥 silhouette mehrerer büsten personen busts bff dos siluetas bustos
👪 familie junge kind mutter vater family child familia`,
  emoji_group_nature: `
🐶 hund dog face perro
🐱 katzengesicht gesicht miau miezekatze cat face animal cara gato mascota
🐭 mäusegesicht gesicht mausgesicht nagetier tier mouse face animal cara ratón
🐹 gesicht hamstergesicht tier animal face pet hámster cara mascota
🐰 hasengesicht gesicht kaninchen karnickel langohr rabbit face animal bunny cara conejo mascota
🦊 fuchsgesicht gesicht tier fox animal face zorro cara
🐻 bärengesicht gesicht tier bear animal face grizzly oso cara
🐼 gesicht pandabär pandagesicht tier animal bamboo face cara oso
🐨 koalabär koalagesicht tier animal australia bear cara marsupial
🐯 tigergesicht gesicht raubkatze tier face animal big cat cara tigre
🦁 gesicht löwengesicht sternzeichen tierkreis lion alpha animal face león cara leo zodiaco
🐮 kuhgesicht gesicht tier cow face animal cara vaca
🐷 schweinegesicht gesicht tier pig face animal bacon cara cerdo gorrino
🐸 froschgesicht gesicht grün quak tier frog animal face rana cara
🐵 affengesicht banane dschungel gesicht tier monkey face animal banana cara mono
🐔 huhn geflügel henne tierkopf chicken animal bird ornithology gallina ave gallinácea pollo
🐧 pinguinkopf tier vogel penguin animal antarctica bird pingüino ave
🐦 papagei taube tier vogelkopf bird animal ornithology pájaro ave pajarillo
🐤 kükenkopf tier baby chick animal bird pollito ave pollo polluelo
🦆 ente tier vogel duck animal bird ornithology pato ave
🦅 adler tier vogel eagle animal bird ornithology águila ave
🦉 eule raubvogel tier uhu vogel weise owl animal bird ornithology búho ave lechuza pájaro
🦇 fledermaus tier bat animal vampire murciélago vampiro
🐺 gesicht tier wolfsgesicht animal face lobo cara
🐴 pferdegesicht gesicht pferdekopf tier horse face animal dressage equine cara caballo
🦄 einhorngesicht gesicht face unicornio cara
🐝 biene honigbiene hummel insekt maja honeybee animal bee bumblebee abeja insecto miel
🐛 raupe gefräßig insekt tier bug animal garden bicho gusano insecto
🦋 schmetterling insekt schön butterfly pretty mariposa bonito insecto
🐌 schnecke langsam tier snail animal escargot garden caracola molusco
🐞 marienkäfer glückskäfer insekt krabbel käfer punkte lady beetle animal garden mariquita cochinilla insecto
🐜 ameise insekt tier animal garden hormiga antenas insecto
🕷️ spinne insekt tier spider animal araña insecto
🐢 schildkröte tier turtle animal terrapin tortoise tortuga galápago
🐍 schlangenträger sternzeichen tierkreis snake animal bearer ophiuchus serpiente culebra reptil víbora
🦎 eidechse lizard animal reptile lagarto lagartija
🐙 oktopus krake meer tier tintenfisch octopus animal creature ocean pulpo cefalópodo octópodo
🦀 krebs krabbe meer sternzeichen strand tierkreis crab cancer cangrejo animal cáncer zodiaco
🐠 tropenfisch fisch tier tropical animal fishes pez
🐬 delfin meer ozean strand tier dolphin animal beach flipper delfín cetáceo
🐳 blasender wal meer ozean tier spouting whale animal beach face ballena soltando chorro agua
🦈 fisch haifisch meer tier shark animal fish tiburón pez
🐊 krokodil reptil schnappi tier crocodile animal zoo cocodrilo caimán
🐘 tier elephant animal elefante paquidermo
🦒 giraffe flecken tier animal spots jirafa manchas
🐪 einhöckrig kamel tier wüste animal desert dromedary dromedario camello desierto joroba
🐑 schaf bock mäh tier widder wolle ewe animal baa farm oveja borrego cordero ovino
🦌 hirsch gesicht tier deer animal ciervo bambi cervatillo
🐿️ streifenhörnchen tier chipmunk animal squirrel ardilla
🦔 igel stachelig stacheln tier hedgehog animal spiny erizo espinas púas
🌵 kaktus dürre pflanze trockenzeit wüste cactus desert drought nature planta
🎄 weihnachtsbaum baum tanne weihnachten christmas tree celebration árbol navidad abeto celebración
🌲 nadelbaum baum pflanze tannenbaum evergreen tree christmas forest árbol hoja perenne
🌳 laubbaum baum blätter grün pflanze deciduous tree forest green árbol hoja caduca caducifolio
🌴 baum kokusnuss oase pflanze strand tree beach plant palmera árbol palma
🌱 spross junge pflanze seedling sapling sprout planta joven plantón
🌿 kräuter blätter pflanze herb leaf plant hierba hoja verde
🍀 glücksklee blatt kleeblatt pflanze four leaf clover trébol cuatro hojas suerte
🍁 ahornblatt blatt herbst laub pflanze maple leaf falling hoja arce
🍂 laub blatt blätter fallendes herbst leaf autumn hojas caídas
🍄 fliegenpilz giftig pilz mushroom fungus toadstool champiñón hongo seta
💐 blumenstrauß bouquet anniversary birthday date ramo flores
🌷 tulpe blume blüte pflanze blossom flower growth tulipán flor
🌹 rose blume blüte pflanze beauty elegant flower rosa flor
🌸 kirschblüte blume blüte kirsche pflanze cherry blossom flower flor cerezo
🌻 sonnenblume blume blüte pflanze sunflower flower outdoors plant girasol flor sol
🌞 gesicht sonnengesicht sonnenschein sun face beach bright day sol cara brillante
🌊 welle meer water wave nature ocean surf ola mar océano`,
  emoji_group_food: `
🍎 roter apfel frucht obst red apple diet food manzana roja fruta poma
🍐 birne frucht obst pear fruit pera fruta perilla
🍊 mandarine apfelsine frucht obst orange vitamin tangerine citrus fruit nectarine mandarina fruta naranja
🍋 zitrone frucht obst sauer zitrusfrucht lemon citrus fruit sour limón citrón cítrico fruta
🍌 banane frucht obst schale banana fruit potassium plátano fruta
🍉 wassermelone frucht melone obst watermelon fruit sandía fruta
🍇 trauben frucht obst wein grapes dionysus fruit uvas agracejo fruta racimo
🍓 erdbeere beere essen frucht obst strawberry berry fruit fresa fresón fruta
🫐 blaubeeren beere essen frucht blueberries berries berry bilberry arándanos azul baya frutos
🍒 kirschen frucht obst cherries berries cherry fruit cerezas fruta guindas
🍑 pfirsich frucht obst peach fruit melocotón durazno fruta
🥭 mango essen frucht früchte obst shaker food fruit tropical fruta
🍍 ananas frucht obst pineapple colada fruit pina piña ananás fruta
🥥 kokosnuss colada essen frucht piña coconut palmera
🥝 kiwi frucht obst fruit food comida fruta
🍅 tomate essen gemüse obst tomato food fruit vegetable ensalada fruta verdura
🥑 avocado essen frucht food fruit aguacate comida fruta
🥦 brokkoli broccoli essen gemüsekohl kohl cabbage wild brócoli col repollo
🥬 blattgemüse blattgrün essen gemüse grünkohl grünzeug leafy green bok burgers cabbage verdura hoja verde choy col kale
🥒 gurke essen gemüse scheiben cucumber food pickle vegetable pepino comida pepinillo verdura
🌶️ peperoni chili paprika pfeffer pflanze scharf hot pepper chile picante planta
🌽 maiskolben gemüse ear corn crops espiga maíz mazorca mijo
🥕 karotte gemüse mohrrübe möhre carrot food vegetable zanahoria comida verdura
🧄 knoblauch essen geschmack lebensmittel nahrung würze garlic flavoring ajo condimento vampiro
🧅 zwiebel essen geschmack gewürz lebensmittel nahrung würze onion flavoring cebolla condimento llorar
🥔 kartoffel essen gemüse potato food vegetable patata comida papa verdura
🍞 brotlaib essen kohlenhydrate laib bread carbs food grain pan molde rebanada tostada
🥐 croissant corissant französisch frühstückshörnchen bread breakfast crescent cruasán bollo comida francés
🥨 brezel brezen brezn essen gedreht oktoberfest pretzel convoluted twisted bretzel galleta salada
🧀 käsestück cheese wedge cuña queso trozo
🥚 ei frühstücksei egg breakfast food huevo comida
🍳 spiegelei bratpfanne braten kochen pfanne cooking breakfast easy egg cocinar freír huevo sartén
🥩 fleischstück essen kotelett lammkotelett rot cut meat chop lambchop corte carne chuleta filete
🍗 hähnchenschenkel fleisch geflügel hühnerbein poultry leg bone chicken drumstick muslo pollo restaurante
🍔 hamburger burger fast food restaurant eat hamburguesa
🍟 pommes frites fritten french fries fast food patatas fritas papas restaurante
🍕 pizzastück pizzeria cheese food hungry porción restaurante
🥗 salat blattgemüse essen gesund grün green salad food ensalada bol comida verde
🍝 spaghetti essse nudeln tomatensoße pasta food meatballs espagueti restaurante
🍣 sushi japanisches gericht food restaurante
🍦 softeis eis ice cream dessert food cucurucho helado dulce
🎂 geburtstagskuchen essen feier geburtstagstorte happy birthday cake bday tarta cumpleaños celebración
🍪 keks cookie plätchen chip chocolate dessert galleta dulce pasta postre
🍫 schokoladentafel essen süßigkeit chocolate candy tableta barra restaurante
☕ heißgetränk cafe dampfend getränk kaffee hot beverage caffeine bebida caliente café té
🍵 teetasse ohne henkel getränk grüner oolong schale teacup without handle beverage cup drink tazón té bebida taza
🍷 weinglas alkohol bar wine glass alcohol beverage copa vino bebida vaso`,
  emoji_group_travel: `
🚗 fahren fahrzeug rot verkehr automobile car driving vehicle coche automóvil vehículo
🚕 taxi auto fahrzeug cabbie car coche vehículo
🚌 bus fahrzeug schulbus school vehicle autobús transporte
🚑 krankenwagen ambulanz notfall ambulance emergency vehicle ambulancia asistencia médica transporte vehículo
🚒 feuerwehrauto brand löschfahrzeug fire engine truck coche bomberos camión fuego
🚓 polizeiwagen streifenwagen police car cops patrol coche policía patrulla vehículo
🚚 lieferwagen lastwagen lkw delivery truck car drive camión reparto mercancías transporte vehículo
🚜 traktor bauernhof landwirtschaft trecker tractor vehicle agricultura vehículo
🏎️ rennauto autorennen racing zoom coche carreras
🏍️ motorrad moped motorrennen motorcycle racing carreras motocicleta vehículo
🛵 motorroller motoroller roller vespa scooter escúter
🚲 fahrrad bmx radeln radler spinning bicycle bike class cycle bicicleta vehículo
🛴 tretroller roller kick scooter patinete
🚂 dampflokomotive bahn fahrzeug lokomotive locomotive caboose engine railway locomotora vapor tren vehículo
🚆 zug bahn eisenbahn ice train arrived choo railway tren ferrocarril vehículo
🚇 bahn metro subway travel subterráneo suburbano transporte
🚋 straßenbahnwagen tramwagen transport verkehrsmittel car bus vagón tranvía vehículo
🚁 hubschrauber fliegen helikopter reisen helicopter copter roflcopter travel helicóptero aspas rotores vehículo volar
✈️ flugzeug flieger airplane aeroplane flying avión aeroplano
🚀 rakete all weltraum launch rockets space cohete espacio vehículo
🛰️ sputnik weltraum satellite space satélite espacio vehículo
⛵ segelboot boot sailboat boat resort sailing velero barco vela yate
🚢 schiff dampfer kreuzfahrtschiff traumschiff ship boat passenger travel barco vehículo
⚓ anker hafen meer anchor ship tool ancla barco gancho
⛽ tanksäule benzin tanken tankstelle pump diesel fuelpump surtidor gasolina bomba combustible
🚦 vertikale verkehrsampel ampel horizontal vertical traffic light drove intersection semáforo luz señales
🗺️ weltkarte karte landkarte reisen world mundial mapamundi mundo
🧭 kompass himmelsrichtung magnetisch navigation orientierung richtung compass direction magnetic brújula compás magnético navegación orientación
🗽 freiheitsstatue amerika statue liberty new ny estatua libertad
🗼 tokyo tower fernsehturm tokio torre
🏰 schloss bauwerk burg europa europäisch gebäude märchen castle building european castillo europeo construcción
🏠 haus gebäude zuhause house building country heart casa vivienda
🏡 haus garten baum house garden building country casa jardín construcción vivienda
🏢 bürogebäude hochhaus office building city cubical edificio oficinas construcción
🏥 krankenhaus ambulanz arzt gebäude medizin hospital building doctor medicine edificio medicina médico
🏦 bank gebäude geld building banco banca edificio
🏨 hotel gebäude unterkunft übernachten building alojamiento edificio turismo
🏫 schule gebäude schulgebäude school building colegio edificio escuela
🏭 fabrikgebäude gebäude factory building fábrica edificio industria
⛪ kirche christentum christlich gebäude kreuz church bless chapel christian iglesia cristianismo cruz edificio religión
🏛️ antikes gebäude klassizistisch classical building edificio clásico
🏔️ schneebedeckter berg gebirge kalt snow capped mountain cold montaña nieve frío
🌋 ausbruch berg lava vulkanausbruch wetter volcano eruption mountain nature erupción volcánica
🏖️ strand sonnenschirm meer beach umbrella playa sombrilla
🏝️ einsame insel meer palme desert island desierta
⛺ campingurlaub zeltplatz tent tienda campaña vacaciones
🌍 globus europa afrika erde globe showing europe africa earth globo terráqueo mostrando áfrica`,
  emoji_group_activities: `
⚽ fußball soccer ball fútbol
🏀 basketball ball korb sport hoop balón baloncesto canasta deporte
🏈 football amerika ball sport bowl balón fútbol americano deporte
⚾ baseball ball sport béisbol balón pelota
🎾 tennisball ball sport racquet pelota tenis deporte
🏐 volleyball ball sport game pelota voleibol balón juego
🏉 rugbyball ball sport football balón deporte
🎱 billardkugel ball kugel schwarz spiel pool 8ball billiard bola negra ocho juego
🏓 tischtennis ball ping pong schläger spiel sport bat game tenis mesa juego pelota
🏸 badminton federball schläger birdie game racquet bádminton pluma raqueta volante
🏒 eishockey schläger puck hockey ice game sobre hielo disco palo
🥅 tor fußball netz sport goal portería deporte red
⛳ golffahne golfplatz flag hole banderín hoyo
🏹 pfeil bogen bow arrow archery arco flecha arquero sagitario
🎣 fisch angeln entspannung fishing pole entertainment caña pescar entretenimiento esparcimiento
🥊 boxhandschuh boxen handschuh sport boxing glove guante boxeo deporte
🥋 kampfsportanzug judo kampfkunst karate taekwondo martial arts uniforme artes marciales kárate
🛹 skateboard board brett räder fahren skater monopatín tabla
⛸️ schlittschuh eislauf ice skate skating patín hielo
🎿 stöcke skis snow sport esquís esquíes nieve
🏂 snowboarden snowboarderin sport ski practicante nieve
🏋️ gewichtheberin hantel muskeln lifting weights barbell bodybuilder deadlift persona levantando pesas halterofilia levantador peso
🤸 rad schlagende akrobatik bodenturnen gymnastik cartwheeling active persona haciendo voltereta lateral acrobacia gimnasia pirueta rueda
🏊 schwimmer kraulen pool schwimmbecken schwimmen swimming freestyle sport persona nadando nadar natación
🚴 radfahrer fahrrad radeln radfahren biking bicycle bicyclist bike persona bicicleta ciclismo ciclista
🧗 bergsteiger fels kletterer klettern climbing climber persona escalando alpinista escalador
🧘 lotossitz burmesischer sitz frau lotussitz meditation position cross legged legs persona posición meditación yoga
🏆 pokal bundesliga champion gewinnen preis sieger trophy champs prize trofeo premio
🥇 goldmedaille erster gewinn medaille platz 1st place first medalla oro primero
🥈 silbermedaille medaille platz zweiter 2nd place medalla plata segundo
🥉 bronzemedaille dritter medaille platz 3rd place medalla bronce tercero
🏅 sportmedaille gewinn goldmedaille medaille sports award medalla deportiva premio
🎫 ticket konzert unterhaltung admission stub tique acceso admisión
🎭 masken kunst theater unterhaltung performing arts actor actress máscaras teatro actuación artes escénicas
🎨 mischpalette farben kunst künstler palette artsy paleta pintor arte artista pintura
🎬 filmklappe klappe unterhaltung clapper board action claqueta cine entretenimiento
🎤 mikrofon karaoke singen unterhaltung microphone music micrófono entretenimiento
🎧 kopfhörer musik unterhaltung headphone earbud sound auricular cascos
🎹 klaviatur klavier musikinstrument piano musical keyboard teclado instrumento música
🎸 gitarre musikinstrument strat guitarra instrumento musical música
🎲 spielwürfel casino unterhaltung würfeln game dice entertainment dado juego
🧩 puzzleteil bestandteile hinweise hobby passen puzzeln piece clue interlocking jigsaw pieza puzle conectar pista
🎮 gamepad gaming unterhaltung videospiel controller entertainment mando videoconsola juego videojuego`,
  emoji_group_objects: `
💡 idee glühbirne electric light bulb idea bombilla
🔦 taschenlampe lampe licht flashlight electric light tool linterna luz
🕯️ kerze licht candle light vela luz
⌚ armbanduhr uhr zeit watch clock time reloj
📱 mobiltelefon handy iphone smartphone telefonieren mobile phone cell communication teléfono móvil celular
💻 laptop bildschirm computermonitor monitor notebook office pc ordenador portátil personal
⌨️ tastatur computer keyboard teclado ordenador
🖥️ desktopcomputer bildschirm computer imac monitor ordenador sobremesa
🖨️ drucker computer printer impresora ordenador
🖱️ computermaus maus mouse ratón ordenador
💾 diskette datenträger floppy computer disquete disco
💿 cd blu ray dvd optical disk disco óptico
📷 fotoapparat fotos kamera camera photo selfie snap cámara
🎥 filmkamera kino unterhaltung movie camera bollywood cinema cámara entretenimiento película
📞 telefonhörer anrufen hörer kommunikation telephone receiver communication phone auricular teléfono comunicación
📺 fernseher fernsehen film tv television video televisión
📻 radio musik entertainment tbt video
🎙️ studiomikrofon mikrofon microphone music micrófono estudio música
⏱️ stoppuhr uhr zeit stopwatch clock time cronómetro reloj
⏰ wecker uhrzeit zeit clock hours reloj despertador alarma
🕰️ kaminuhr tick tack uhr mantelpiece clock time reloj sobremesa
⏳ laufende sanduhr prozess vorgang läuft hourglass not done flowing reloj arena tiempo cayendo temporizador
📡 satellitenschüssel antenne schüssel satschüssel antenna aliens contact antena satélite comunicación
🔋 batterie akku battery pila batería
🔌 netzstecker stecker stromstecker plug electricity enchufe eléctrico corriente electricidad
🧯 feuerlöscher löschen fire extinguisher extintor apagar extinguir incendio
🗑️ papierkorb abfalleimer wastebasket can garbage trash papelera basura cubo
🛢️ ölfass fass oil drum barril petróleo bidón
💸 geldschein flügeln euro knete money wings banknote billete alas banco dinero
💵 dollar banknote geldschein währung billete dólar banco dinero
💶 banknote euroschein geldschein 100 billete banco dinero
💰 geldsack moneten reich sack money bag bank bet bolsa dinero dólares
💳 kreditkarte bankkarte ec karte geldkarte guthaben credit card cash tarjeta crédito
💎 edelstein stone diamond engagement piedra preciosa diamante gema joya
⚖️ waage gerechtigkeit gewicht werkzeug wiegen balance scale justice libra balanza justicia peso zodiaco
🧰 werkzeugkasten box handkasten kasten kiste mechaniker rote toolbox chest mechanic caja herramientas armario mecánico
🔧 schraubenschlüssel werkzeug wrench home improvement spanner llave inglesa herramienta
🔨 hammer werkzeug home improvement repairs martillo herramienta
⛏️ pickel werkzeug hammer mining tool pico herramienta mina
🔩 mutter schraube nut bolt home improvement tornillo tuerca herramienta
⚙️ zahnrad werkzeug gear cogwheel tool engranaje herramienta
🧱 ziegelstein bauen grenze klinker mauerwerk mörtel bricks clay mortar ladrillo arcilla cemento muro pared
⛓️ ketten eisen chains cadenas
🧲 anziehungskraft hufeisen magnetisch pole attraction horseshoe magnetic imán atracción herradura magnético
💣 bombe comic dynamit explodieren boom dangerous bomba cómic emoción
🛡️ schutzschild schild shield weapon escudo defensa
🔮 kristallkugel wahrsager zukunft crystal ball fairy bola cristal adivinación buena fortuna
🔭 teleskop himmel telescope contact extraterrestrial science telescopio astronomía instrumento
🔬 mikroskop untersuchen wissenschaft microscope experiment science microscopio instrumento laboratorio
🩹 heftpflaster pflaster verletzt wunde adhesive bandage tirita apósito
💊 kapsel arznei arzt medizin pille tabletten doctor drugs medicated píldora comprimido medicina médico pastilla
💉 spritze arzt impfen impfung injektion kanüle nadel syringe doctor flu medicine jeringuilla aguja jeringa medicina médico
🩸 blutstropfen blutspende flüssigkeit medizin menstruation drop blood bleed donation gota sangre donación donar
🧬 dna biologe biologie biologin dns evolution biologist gene adn biólogo evolución genética
🦠 mikrobe amöben bakterien einzeller medizin microbe amoeba bacteria science microbio ameba germen virus
🧪 reagenzglas chemie chemikalie chemiker test tube chemistry tubo ensayo ciencia experimento laboratorio química
🌡️ thermometer wetter weather termómetro temperatura
🧹 besen fegen hexenbesen kehren reinigen broom cleaning sweeping witch escoba barrer bruja fregar
🧺 korb bauernhof landwirtschaft picknick tragekorb wäsche basket farming laundry picnic cesta colada cosecha pícnic
🧻 küchenrolle hygiene klopapier papierrolle papiertücher toilette paper rollo papel absorbente higiénico
🛁 badewanne badezimmer dusche bathtub bañera baño
🧼 seife baden putzen reinigen riegel sauber soap bar bathing clean jabón bañarse enjabonarse jabonera lavarse
🔑 schlüssel passwort schließen keys lock major llave contraseña
🗝️ alter schlüssel schloss old key clue lock llave antigua
🚪 tür eingang geschlossen door back closet front puerta
🛋️ sofa lampe couch hotel sofá lámpara
🛏️ bett hotel schlafen übernachtung bed sleep cama dormir
🧸 teddybär bär kuscheltier plüschteddy plüschtier spielwaren spielzeug bear plaything plush osito peluche juguete oso
🖼️ gerahmtes bild gemälde kunst malen framed picture art cuadro enmarcado marco museo
🛒 einkaufswagen einkaufen shopping cart trolley carrito compra carro supermercado
🎁 geschenk feier geburtstag schachtel schleife verpackt wrapped gift birthday bow box regalo celebración envoltorio presente
🎈 luftballon ballon feier geburtstag balloon birthday celebrate celebration globo celebración
🎉 konfettibombe böller feier juhu knaller party popper awesome birthday celebrate cañón confeti celebración fiesta
✉️ briefumschlag mail envelope email letter sobre carta correo
📧 mail brief symbol post email letter correo electrónico comunicación sobre
📦 paket päckchen package box communication delivery paquete caja
📜 schriftrolle papier scroll paper pergamino papel
📄 vorderseite eines blattes dokument papier seite page facing up página hacia arriba anverso documento
📊 balkendiagramm diagramm chart data gráfico barras
📈 aufwärtstrend diagramm kurve steigend chart increasing data graph gráfica evolución ascendente gráfico tendencia
📉 abwärtstrend diagramm fallend kurve chart decreasing data gráfica evolución descendente gráfico tendencia
📅 datum kalenderblatt date calendario fecha
📋 klemmbrett clipboard clpboard zwischenablage do list notes portapapeles papeles pinza tabla
📁 ordner akten büro dokument geschlossen file folder carpeta archivos
📰 zeitung medien nachrichten presse newspaper communication paper periódico diario
📓 notizbuch notizen notebook cuaderno libreta
📕 geschlossenes buch closed book education libro cerrado
📗 grünes buch lesen green book education fantasy libro verde
📘 blaues buch blue book education libro azul
📙 orangefarbenes buch book education fantasy libro naranja
📚 bücherstapel fantasie lesen roman books education fantasy libros
📖 offenes buch bibliothek blättern geöffnet lernen lesen open book education fantasy libro abierto
🔖 lesezeichen etikett lesen bookmark mark marcapáginas marcador
🔗 linksymbol kettenglieder verknüpfen verknüpfungssymbol zwei eslabón
📎 büroklammer paperclip clip
📐 dreieckiges lineal geodreieck triangular ruler angle math escuadra regla triángulo
📏 lineal straight ruler angle edge math regla
📌 reißzwecke anpinnen pushpin collage pin chincheta tachuela
✂️ schere schneiden schnipp scissors cutting paper tijeras cortar herramienta
✏️ bleistift stift pencil lápiz escolar escribir lapicero
📝 papier bleistift kurzmitteilung nachricht notiz memo communication media notes cuaderno notas comunicación
🔍 lupe links suche vergrößerungsglas magnifying glass tilted left lab lupa orientada hacia izquierda buscar
🔒 geschlossenes schloss datenschutz sicherheit locked closed private candado cerrado cerrar`,
  emoji_group_symbols: `
✅ erledigt haken ok white heavy check mark hecho marca
☑️ abgehaktes kästchen abstimmungsfeld häkchen ankreuz check box ballot casilla marca verificación selección
✔️ kräftiges häkchen abhaken erledigt fertig haken mark checked checkmark marca verificación selección
❌ kreuzzeichen abbrechen durchgestrichen mal multiplikation multiplizieren cross mark marca cruz cancelar tachado
❎ angekreuztes kästchen feld kreuz cross mark button botón marca cruz casilla
➕ addieren mathe pluszeichen más signo suma
➖ mathe minuszeichen heavy menos resta signo
➗ durch divisionszeichen geteiltzeichen mathe divide heavy división signo
✖️ mal abbrechen multiplikationszeichen multiplizieren multiply multiplication multiplicación cancelar marca prohibido signo
❓ rotes fragezeichen satzzeichen red question mark punctuation interrogación roja pregunta puntuación signo
❗ rotes ausrufezeichen satzzeichen red exclamation mark punctuation exclamación roja puntuación signo
‼️ doppeltes ausrufezeichen muss rot double exclamation mark bangbang exclamación doble puntuación sorpresa
⁉️ fragezeichen ausrufezeichen rot satzzeichen exclamation question mark interrobang exclamación interrogación
⚠️ warnung achtung dreieck vorsicht warnschild warning caution advertencia cuidado señal
🚫 verboten kein zutritt zeichen prohibited entry forbidden no prohibido entrar pasar prohibición
⛔ zutritt verboten einbahnstrasse keine durchfahrt no entry do fail dirección prohibida prohibido señal
🛑 stoppschild achteckig schild sign octagonal señal octágono parada
🔞 minderjährige verboten erwachsene mindestalter nicht jugendfrei no one under eighteen 18 age prohibido menos años apto menores
♻️ recycling symbol punkt grüner recycle símbolo reciclaje reciclar señal
⚜️ lilie fleur lis knights flor
🔰 japanisches anfänger zeichen symbol japanese beginner chevron green símbolo japonés principiante amarillo verde
⭕ hohler roter kreis großer hollow red circle heavy círculo rojo hueco aro
💯 100 punktestand volle punktzahl hundred points agree clearly cien puntos pleno
💢 ärger comic wut anger symbol angry símbolo enfado cómic enfadado
💬 sprechblase drei punkten comic dialog gespräch speech balloon bubble bocadillo diálogo conversación cómic
💭 gedankenblase comic nachdenken thought balloon bubble cartoon bocadillo pensamiento burbuja cómic
🗯️ sprechblase wütende aussage rechts right anger bubble angry balloon bocadillo enfado derecha cabreo rabia
💤 schlafen buchstaben comic gähn langweilig müde nickerchen zzz goodnight símbolo sueño cómic dormir
🔔 glocke ding dong klingeling ton eingeschaltet bell break church sound campana
🔕 durchgestrichene glocke kein ton leise bell slash forbidden mute campana signo cancelación ruido
📣 megafon jubel lautsprecher megaphone cheering sound megáfono comunicación
📢 lautsprecher megafon schallendes loudspeaker address communication altavoz mano comunicación
⬆️ pfeil oben aufwärtspfeil norden up arrow cardinal direction flecha hacia arriba dirección
↗️ pfeil rechts oben nordosten up right arrow direction intercardinal flecha hacia esquina superior derecha arriba dirección
➡️ pfeil rechts osten right arrow cardinal direction flecha hacia derecha dirección este
↘️ pfeil rechts unten down right arrow direction flecha hacia esquina inferior derecha abajo dirección
⬇️ pfeil unten abwärtspfeil down arrow cardinal direction flecha hacia abajo dirección sur
↙️ pfeil links unten down left arrow direction flecha hacia esquina inferior izquierda abajo dirección
⬅️ pfeil linkspfeil westen left arrow cardinal direction flecha hacia izquierda oeste
↖️ pfeil links oben nordwesten up left arrow direction intercardinal flecha hacia esquina superior izquierda arriba dirección
↕️ pfeil oben unten entgegengesetzt up down arrow flecha arriba abajo dirección
↔️ pfeil links rechts entgegengesetzt left right arrow flecha izquierda derecha dirección
🔄 pfeile gegen uhrzeigersinn kreisförmige counterclockwise arrows button again anticlockwise flechas sentido antihorario dirección
🔙 back pfeil links zurück arrow flecha atrás izquierda
🔚 pfeil ende zeichen links arrow flecha final izquierda
🔜 soon pfeil bald zeichen rechts arrow brb omw flecha
🔝 top pfeil oben zeichen arrow homie flecha arriba hacia
▶️ wiedergabe abspielen dreieck pfeil rechts play button arrow reproducir botón reproducción flecha triángulo
⏸️ pause keycap streifen tastenkappe vertikal button double pausa barras botón vertical
⏹️ aufnahme stoppen keycap quadrat tastenkappe button square detener botón cuadrado parar
⏩ doppelpfeile rechts vorwärts weiter überspringen fast forward button arrow double avance rápido avanzar doble flecha
⏪ zurückspulen doppelpfeile links dreieck pfeil vorheriger fast reverse button arrow double retroceso rápido flecha doble izquierda
🔀 zufallsmodus gekreuzt pfeile richtung verschlungene rechts shuffle tracks button arrow crossed reproducción aleatoria cruzado flechas entrecruzadas
🔁 wiederholen uhrzeigersinn keycap pfeile tastenkappe repeat button arrow clockwise repetir flechas repetición
🔴 roter punkt ball red circle geometric círculo rojo geometría
🟠 oranger punkt form kreis scheibe circle círculo naranja
🟡 gelber punkt form scheibe kreis yellow circle círculo amarillo
🟢 grüner punkt form scheibe kreis green circle círculo verde
🔵 blauer punkt ball großer blue circle geometric círculo azul geometría
🟣 lila punkt form kreis scheibe violett purple circle círculo morado púrpura
🟤 brauner punkt scheibe kreis brown circle círculo marrón
⚫ schwarzer punkt ball großer kreis black circle geometric círculo negro geometría
⚪ weißer punkt ball großer kreis white circle geometric círculo blanco geometría
🟥 rotes quadrat form red square card penalty cuadrado rojo
🟧 oranges quadrat form viereck square cuadrado naranja
🟨 gelbes quadrat form viereck yellow square card penalty cuadrado amarillo
🟩 grünes quadrat form viereck green square cuadrado verde
🟦 blaues quadrat viereck form blue square cuadrado azul
♥️ herz kartenspiel heart suit card emotion game palo corazones carta juego
♾️ unendlichkeit ewig grenzenlos infinity forever unbounded universal infinito ilimitado siempre
☮️ friedenszeichen friedensbewegung friedenssymbol symbol healing peaceful símbolo paz
☯️ yin yang daoismus religion difficult lives religión taoísmo
⚛️ atomzeichen atheist symbol símbolo átomo
♿ symbol rollstuhl barrierefrei behindertengerecht wheelchair access handicap símbolo silla ruedas acceso señal
⭐ weißer mittelgroßer stern astronomie gelber himmel astronomy medium stars estrella estelar`,
};
