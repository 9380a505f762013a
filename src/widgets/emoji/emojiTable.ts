/**
 * The emoji of each group, one a line with its German, English and Spanish search words; the name comes first.
 * Made by scripts/makeEmojiTable.ts.
 */
export const emojiTable = {
  emoji_group_smileys: `
😀 grinsen, lachen froh/grinning, face/sonrisa, reír feliz
😃 grinsendes gesicht großen augen, fröhlich glücklich grinsen große lachen lol lustig lächeln mund offen/smiley, grinning face big eyes awesome grin happy mouth open smile/cara sonriendo ojos grandes, divertido risa
😄 grinsendes gesicht lachenden augen, fröhlich geschlossen glücklich grinsen lachen lol lustig lächeln mund offen/smile, grinning face smiling eyes eye grin happy laugh lol mouth/cara sonriendo ojos sonrientes, abierta ojo sonrisa
😁 strahlendes gesicht lachenden augen, fröhlich grinsen happy lachen lustig lächeln smiley strahlen zähne/grin, beaming face smiling eyes eye grinning happy nice smile teeth/cara radiante ojos sonrientes, ojo risa sonrisa
😆 grinsegesicht zugekniffenen augen, geschlossen gesicht grinsen haha hehe hihi lachen lol lustig mund/laughing, grinning squinting face closed eyes haha hahaha happy laugh lol/cara sonriendo ojos cerrados, abierta boca risa
😅 grinsendes gesicht schweißtropfen, grinsen lachen lustig lächeln mund nervös offen schweiß schwitzen smiley/sweat smile, grinning face cold dejected excited mouth nervous open smiling stress/cara sonriendo sudor frío, risa
🤣 sich vor lachen boden wälzen, gesicht haha hehe lol lustig muahaha rofl smiley tränen witzig/rofl, rolling floor laughing crying face funny haha happy hehe hilarious/cara revolviéndose risa, carcajada ojos cerrados
😂 gesicht freudentränen, freude fröhlich haha happy hehe hihi lachen lol lustig muahaha/joy, face tears crying feels funny haha happy hehe hilarious laugh/cara llorando risa, felicidad lágrima
🙂 leicht lächelndes gesicht, lächeln smiley/slightly smiling face, happy smile/cara sonriendo ligeramente, sonrisa
🙃 umgekehrtes gesicht, kopf lächeln smiley stehen umgekehrt/upside down face, hehe smile/cara revés
😉 zwinkerndes gesicht, auge flirten sexy smiley zudrücken zugedrückt zukneifen zuzwinkern zwinkern/wink, winking face flirt heartbreaker sexy slide tease winks/cara guiñando ojo, guiño
😊 lächelndes gesicht lachenden augen, erröten freude freundlich glücklich lachen lächeln rot wangen/blush, smiling face eyes eye glad satisfied smile/cara feliz ojos sonrientes, ojo rubor sonrisa
😇 lächelndes gesicht heiligenschein, brav engel glücklich lieb lächeln seelig smiley/innocent, smiling face halo angel angelic angels blessed fairy fairytale fantasy/cara sonriendo aureola, halo sonrisa ángel
🥰 lächelndes gesicht herzen, anhimmeln bewundern hdgdl hdl herzchen lieb liebe lächeln smiley verknallt/smiling face three hearts, adore crush heart ily love romance smile you/cara sonriendo corazones, adorar amor enamorada enamorado
😍 lächelndes gesicht herzförmigen augen, glücklich herzen herzförmig liebe lächeln smiley verliebt/heart eyes, smiling face 143 bae eye feels hearts ily kisses love/cara sonriendo ojos corazón, amor sonrisa
🤩 überwältigt, aufgeregt augen gesicht grinsen smiley star stern wow/star struck, excited eyes face grinning smile starry eyed wow/cara sonriendo estrellas, sonrisa
😘 kuss zuwerfendes gesicht, flirten küsschen küssen lieb smiley zuwerfen/kissing heart, face blowing kiss adorbs bae flirt ily love lover miss/cara lanzando beso
😗 küssendes gesicht, flirten hdl knutsch kuss küssen smiley xoxo/kissing, face 143 date dating flirt ily kiss love smooch smooches/cara besando, beso
😚 küssendes gesicht geschlossenen augen, geschlossen knutsch kuss küsschen küssen rot smiley ugen wangen/kissing closed eyes, face 143 bae blush date dating eye flirt ily kisses/cara besando ojos cerrados, beso cerrado ojo
😙 küssendes gesicht lächelnden augen, flirten knutsch kuss küssen lächeln smiley/kissing smiling eyes, face 143 closed date dating eye flirt ily kiss kisses/cara besando ojos sonrientes, beso ojo sonrisa
🥲 lachendes gesicht träne, berührt dankbar erleichtert freudenträne gerührt lächeln smiley stolz/smiling face tear, glad grateful happy joy pain proud relieved smile smiley touched/cara sonriente lágrima, agradecido aliviado emocionado orgulloso sonrisa
😋 sich lippen leckendes gesicht, lecker leckeres essen lächeln leckender smiley zunge/yum, face savoring food delicious eat full hungry savor smile smiling/cara saboreando comida, delicioso hambre rico
😛 gesicht herausgestreckter zunge, bäh herausgestreckt lachen lustig smiley ätsch/stuck out tongue, face awesome cool nice party sweet/cara sacando lengua
😜 zwinkerndes gesicht herausgestreckter zunge, auge herausgestreckt herausstrecken smiley zudrücken zugedrückt zwinkern/stuck out tongue winking eye, face crazy epic funny joke loopy nutty party wacky weirdo/cara sacando lengua guiñando ojo, guiño
🤪 irres gesicht, auge augen groß irre klein smiley verrückt/zany face, crazy eye eyes goofy large small/cara loco, grande ojo pequeño
😝 gesicht herausgestreckter zunge zusammengekniffenen augen, auge bäh ekel herausgestreckt herausstrecken igitt schmeck schrecklich smiley zusammengekniffen/stuck out tongue closed eyes, squinting face eye gross horrible omg taste whatever yolo/cara ojos cerrados lengua fuera, ojo sabor
🤑 gesicht dollarzeichen, dollar geld mund smiley zunge/money mouth face, paid/cara lengua dinero, boca
🤗 gesicht umarmenden händen, drücken hände smiley umarmen umarmung/hugs, smiling face open hands hug hugging/cara manos abrazando, abrazo sonrisa
🤭 verlegen kicherndes gesicht, haha hand hihi huch kichern lachen mund rot smiley wangen/hand over mouth, face giggle giggling oops realization secret shock sudden surprise whoops/cara mano sobre boca, ostras uy vaya
🤫 ermahnendes gesicht, ermahnen finger leise psst pst ruhe ruhig sch smiley/shushing face, quiet shh shush/cara pidiendo silencio, callado
🤔 nachdenkendes gesicht, fragen grübeln hm komisch nachdenken nachdenklich smiley wundern/thinking, face chin consider hmm ponder pondering wondering/cara pensativa, duda pensando
🤐 gesicht reißverschlussmund, geheimnis halten mund reißverschluss schweigen smiley wahren/zipper mouth face, keep quiet secret shut zip/cara boca cerrada cremallera
🤨 gesicht hochgezogenen augenbrauen, argwöhnisch hochgezogen misstrauen skeptisch smiley stutzig zweifel/raised eyebrow, face disapproval disbelief distrust emoji hmm mild skeptic skeptical skepticism/cara ceja alzada, desconfiado escéptico
😐 neutrales gesicht, ausdruckslos kommentarlos neutral smiley todernst unbeeindruckt/neutral face, awkward blank deadpan expressionless fine jealous meh oh shade straight/cara neutral, inexpresivo
😑 ausdrucksloses gesicht, ausdruckslos kommentarlos selbstgefällig smiley unbeeindruckt unglaublich/expressionless, face awkward dead fine inexpressive jealous meh not oh omg/cara sin expresión, inexpresiva inexpresivo inexpresión
😶 gesicht ohne mund, kein smiley sprachlos/no mouth, face without awkward blank expressionless mouthless mute quiet secret silence/cara sin boca, callado silencio
😏 süffisant lächelndes gesicht, feixen flirten lächeln mundwinkel schief smiley/smirk, smirking face boss dapper flirt homie kidding leer shade slick/cara sonriendo superioridad, listillo
😒 verstimmtes gesicht, langweilig smiley traurig unglücklich unzufrieden verstimmt/unamused, face bored fine jealous jel jelly pissed smh ugh uhh/cara desaprobación, insatisfacción rechazo
🙄 augen verdrehendes gesicht, genervt meinetwegen nerv ohje rollen smiley verdrehen verrollen/roll eyes, face rolling eyeroll shade ugh whatever/cara ojos blanco, frustración vueltos
😬 grimassen schneidendes gesicht, grimasse peinlich schneiden smiley verziehen zähne/grimacing, face awk awkward dentist grimace grinning smile smiling/cara haciendo mueca
😌 erleichtertes gesicht, augen entspannt erleichtert geschlossen smiley zen zufrieden/relieved, face calm peace relief zen/cara alivio, aliviado
😔 nachdenkliches gesicht, enttäuscht nachdenklich schrecklich smiley traurig verlieren verloren/pensive, face awful bored dejected died disappointed losing lost sad sucks/cara desanimada, alicaído desanimado pensativo
😪 schläfriges gesicht, gute müde nacht schläfrig smiley traurig/sleepy, face crying good night sad sleep sleeping tired/cara sueño, dormir
🤤 sabberndes gesicht, sabbern smiley/drooling face/cara babeando, baba
😴 schlafendes gesicht, dösen einschlafen gute nacht gähnen langweilig mittagsschlaf müde nickerchen schlaf/sleeping, face bed bedtime good goodnight nap night sleep tired whatever/cara durmiendo, dormido sueño zzz
😷 gesicht atemschutzmaske, arzt bazillen erkältet krank krankheit mund mundschutz schutzmaske smiley viren/mask, face medical cold dentist dermatologist doctor dr germs medicine sick/cara mascarilla médica, enfermo malo máscara
🤒 gesicht fieberthermometer, fieber krank messen smiley thermometer/face thermometer, ill sick/cara termómetro, enfermo malo
🤕 gesicht kopfverband, aua autsch kopf schmerzen smiley verband verletzung/face head bandage, hurt injury ouch/cara cabeza vendada, dolor herida venda
🤢 würgendes gesicht, ekel eklig erbrechen grün igitt smiley widerlich würgen übelkeit übergeben/nauseated face, gross nasty sick vomit/cara náuseas, vomitar
🤮 kotzendes gesicht, brechen erbrechen kotzen krank schlecht smiley speien spucken übel übergeben/vomiting face, barf ew gross puke sick spew throw up vomit/cara vomitando, enfermo malo vomitar
🤧 niesendes gesicht, erkältet erkältung gesundheit grippe hatschi krank nase niesen putzen smiley/sneezing face, fever flu gesundheit sick sneeze/cara estornudando, estornudar estornudo pañuelo
🥵 schwitzendes gesicht, erhitzt fieber fiebrig heiß herausstrecken hitze hitzschlag rot schnaufen schwitzen/hot face, dying feverish heat panting red faced stroke sweating tongue/cara calor, roja fiebre golpe sudor
🥶 frierendes gesicht, bibbern blau eisig erfrieren frieren frostig frösteln kalt smiley unter/cold face, blue faced freezing frostbite icicles subzero teeth/cara frío, congelada congelado helado
🥴 schwindeliges gesicht, angeheitert angeschwipst angetrunken benebelt berauscht beschwipst betrunken gewellt mund schwindelig/woozy face, dizzy drunk eyes intoxicated mouth tipsy uneven wavy/cara grogui, atontado entonado intoxicado mareado
😵 benommenes gesicht, augen benommen ko krank kreuze schwindelig schwindlig smiley/dizzy face, crossed out eyes dead feels knocked sick tired/cara mareada, mareo
🤯 explodierender kopf, entsetzt explodieren geschockt gesicht schock schockiert smiley unglaublich überwältigt/exploding head, blown explode mind mindblown no shocked way/cabeza explotando, explosión
🤠 gesicht cowboyhut, cowboy cowgirl hut smiley/cowboy hat face, cowgirl/cara sombrero vaquero, vaquera
🥳 partygesicht, aufgeregt feier fest fröhlich geburtstag gesicht glückwunsch hurra hut party/partying face, bday birthday celebrate celebration excited happy hat hooray horn party/cara fiesta, capirote celebración gorro matasuegras
😎 lächelndes gesicht sonnenbrille, cool lächeln smiley/sunglasses, smiling face awesome beach bright bro chilling cool rad relaxed/cara sonriendo gafas sol, guay
🤓 strebergesicht, brille gesicht intelligent klug nerd schlau schlaumeier smart smiley streber/nerd face, brainy clever expert geek gifted glasses intelligent smart/cara empollón, friki friqui
🧐 gesicht monokel, elegant reich smiley/monocle face, classy fancy rich stuffy wealthy/cara monóculo, aristocrático estirado
😕 verwundertes gesicht, keine ahnung smiley traurig verwirrt verwundert weiß nicht/confused, face befuddled confusing dunno frown hm meh not sad sorry/cara confusión, confuso
😟 besorgtes gesicht, besorgt smiley sorgen traurig/worried, face anxious butterflies nerves nervous sad stress stressed surprised worry/cara preocupada, preocupación preocupado
🙁 betrübtes gesicht, betrübt schade smiley traurig/slightly frowning face, frown sad/cara ceño ligeramente fruncido
😮 gesicht offenem mund, erstaunt offen omg schockiert unglaublich vergessen wow/open mouth, face believe forgot omg shocked surprised sympathy unbelievable unreal whoa/cara boca abierta
😯 verdutztes gesicht, erstaunt omg smiley sprachlos verdutzt/hushed, face epic omg stunned surprised whoa woah/cara estupefacta, alucinado estupefacto sorprendido
😲 erstauntes gesicht, erstaunt nee omg schockiert smiley verwundert/astonished, face cost no omg shocked totally way/cara asombrada, alucinado asombrado pasmado
😳 errötetes gesicht großen augen, erröten groß peinlich rot scham schämen smiley verlegen wangen überrascht/flushed, face amazed awkward crazy dazed dead disbelief embarrassed geez heat/cara sonrojada, colorado sonrojado
🥺 bettelndes gesicht, anflehen augen betteln bettelnd bitte bitten flehend groß kulleraugen smiley/pleading face, begging big eyes mercy not please pretty puppy sad why/cara suplicante, implorar ojos adorables piedad favor
😦 entsetztes gesicht, entsetzt mund offen schockiert smiley verwundert/frowning, face open mouth caught frown guard scared scary surprise what/cara ceño fruncido boca abierta
😨 ängstliches gesicht, angst besorgt ängstlich/fearful, face afraid anxious blame fear scared worried/cara asustada, asustado miedo miedoso
😰 besorgtes gesicht schweißtropfen, angst angstschweiß besorgt mund nervös offen schweiß ängstlich/cold sweat, anxious face blue eek mouth nervous open rushed scared yikes/cara ansiedad sudor, frío
😥 trauriges aber erleichtertes gesicht, enttäuscht erleichtert knapp schweiß traurig ängstlich/disappointed relieved, sad but face anxious call close complicated not sweat time/cara triste pero aliviada, aliviado decepcionado menos mal
😢 weinendes gesicht, smiley traurig träne weinen/cry, crying face awful feels miss sad tear triste unhappy/cara llorando, llorar lágrima triste
😭 heulendes gesicht, flennen heulen schluchzen smiley traurig tränen tränenfluss weinen/sob, loudly crying face bawling cry sad tear tears unhappy/cara llorando fuerte, llorar lágrima triste
😱 vor angst schreiendes gesicht, munch omg panik schrei schreien schreiend ängstlich/scream, face screaming fear epic fearful munch scared screamer shocked surprised/cara gritando miedo, asustado pánico
😣 entschlossenes gesicht, ausdauernd durchhalten fokus konzentration konzentrieren kopfschmerzen/persevere, persevering face concentrate concentration focus headache/cara desesperada, desesperación frustración
😞 enttäuschtes gesicht, enttäuscht leider schade smiley traurig verloren/disappointed, face awful blame dejected fail losing sad unhappy/cara decepcionada, decepcionado decepción
😓 bedrücktes gesicht schweiß, angstschweiß augen bedrückt geschlossen kopfschmerzen smiley/sweat, downcast face close cold feels headache nervous sad scared yikes/cara sudor frío
😩 erschöpftes gesicht, erschöpft fehlschlag hungrig müde nein smiley unglücklich/weary, face crying fail feels hungry mad nooo sad sleepy tired/cara agotada, agotado cansado
😫 müdes gesicht, müde niesen smiley traurig/tired face, cost feels nap sad sneeze/cara cansada, cansado
🥱 gähnendes gesicht, gelangweilt gähnen gähnend langweilig müde schnarch smiley zzz öde/yawning face, bedtime bored goodnight nap night sleep sleepy tired whatever yawn/cara bostezo, aburrido cansado dormido sueño
😤 schnaubendes gesicht, erleichtert gewonnen/triumph, face steam nose anger angry feels fume fuming furious fury/cara resoplando, cabreo enfado
😡 schmollendes gesicht, rot angelaufener smiley wütend/pout, enraged face anger angry feels mad maddening pouting rage red/cara cabreada, cabreo enfadado furia
😠 verärgertes gesicht, böse smiley verärgert wut wütend zornig ärgern/angry, face anger blame feels frustrated mad maddening rage shade unhappy/cara enfadada, enfadado histérico
🤬 gesicht symbolen über mund, fluchen schimpfen schimpfwort smiley symbole verdammt wut wütend zensur ärger/cursing face, symbols mouth censor cussing mad pissed swearing/cara símbolos boca, maldecir palabrota símbolo
💀 totenkopf, gesicht knochen märchen schädel tod tot yolo/skull, body dead death face fairy fairytale lmao monster tale yolo/calavera, cara cuento monstruo muerte
👻 gespenst, buh fantasy geist gesicht gruselig halloween märchen spuk zunge/ghost, boo creature excited face fairy fairytale fantasy halloween haunting monster/fantasma, cara criatura cuento monstruo
🤖 roboter, gesicht monster robotergesicht roboterkopf/robot, face monster/robot, cara monstruo
🙈 sich augen zuhaltendes affengesicht, affe böse geheimnis gemein geste nein omg sehen tier verboten/see no evil, monkey embarrassed face forbidden forgot gesture hide omg prohibited scared/mono ojos tapados, cara mal prohibido
❤️ herz, rot liebe/heart, red love/corazón, rojo amor
🧡 oranges herz, liebe orange/orange heart, 143/corazón naranja, emoción
💛 gelbes herz, gefühl gelb herzlich liebe/yellow heart, 143 cardiac emotion ily love/corazón amarillo, emoción
💚 grünes herz, gefühl grün liebe romantisch/green heart, 143 emotion ily love romantic/corazón verde, emoción
💙 blaues herz, blau gefühl liebe romantisch/blue heart, 143 emotion ily love romance/corazón azul, emoción
💜 lila herz, beste gefühl hdl liebe lilafarben violett/purple heart, 143 bestest emotion ily love/corazón morado, emoción
🖤 schwarzes herz, böse schwarz/black heart, evil wicked/corazón negro
💔 gebrochenes herz, allein gebrochen gefühl herzschmerz liebeskummer schmerz traurig trennung zerbrochen/broken heart, break crushed emotion heartbroken lonely sad/corazón roto, emoción partido
💖 funkelndes herz, aufregung funkeln gefühl glitzern liebe morgen nacht rosa xoxo/sparkling heart, 143 emotion excited good ily kisses morning night sparkle xoxo/corazón brillante, amor emoción`,
  emoji_group_people: `
👋 winkende hand, wiedersehen bis später ciao guten tag hallo hey hi tschüs/wave, waving hand bye cya g2g greetings gtg hello hey hi/mano saludando, agitar saludar saludo
🤚 erhobene hand hinten, erhoben erhobener handrücken/raised back hand, backhand/dorso mano, levantado
🖐️ hand gespreizten fingern, finger fünf gespreizt/raised hand fingers splayed, finger stop/mano abierta, dedo
✋ erhobene hand, erhoben halt handfläche high five schlag stopp warte/hand, raised five high stop/mano levantada, choca esos cinco
👌 ok zeichen, exzellent finger genial hand ordnung natürlich perfekt super/ok hand, awesome bet dope fleek fosho got gotcha legit okay pinch/señal aprobación mano, ok
🤏 wenig geste, betrag finger gering hand klein menge unbedeutend winzig/pinching hand, amount bit fingers little small sort/mano pellizcando, pellizco poco poquito
✌️ victory geste, sieg/victory hand, peace/mano señal victoria
🤞 hand gekreuzten fingern, finger gekreuzt/crossed fingers, cross finger hand luck/dedos cruzados, cruzar mano suerte
🤘 teufelsgruß, corna finger hand heavy hörner mano cornuta metal metalhand pommesgabel/metal, sign horns finger hand rock/mano haciendo signo cuernos, dedo rock
🤙 ruf mich handzeichen, anruf anrufen hand shaka/call me hand, hang loose shaka/mano haciendo gesto llamar, meñique pulgar
👈 links weisender zeigefinger, finger handrückseite weisen zeigen/point left, backhand index pointing finger hand/dorso mano índice izquierda, dedo
👉 rechts weisender zeigefinger, finger handrückseite weisen zeigen/point right, backhand index pointing finger hand/dorso mano índice derecha, dedo
👆 oben weisender zeigefinger hinten, aufwärts finger handrücken handrückseite hier hinauf melden rauf weisen zeigen/point up, backhand index pointing finger hand/dorso mano índice hacia arriba, apuntar dedo
👇 unten weisender zeigefinger, abwärts finger handrücken handrückseite hinab hinunter runter weisen zeigen/point down, backhand index pointing finger hand/dorso mano índice hacia abajo, apuntar dedo
☝️ oben weisender zeigefinger vorne, finger hand handvorderseite hier melden weisen zeigen/point up, index pointing finger hand this/dedo índice hacia arriba, apuntar mano
👍 daumen hoch, einverstanden finger gut hand ordnung jawohl klar klasse like oben/thumbs up, good hand like thumb yes/pulgar hacia arriba, mano señal
👎 daumen runter, hand unten schlecht/thumbs down, bad dislike good hand no nope thumb/pulgar hacia abajo, mano señal
✊ erhobene faust, erhoben hand kampf solidarität/fist, raised clenched hand punch solidarity/puño alto, cerrado mano puñetazo
👊 geballte faust, absolut bro geballt hand korrekt zustimmen/facepunch, oncoming fist absolutely agree boom bro bruh bump clenched correct/puño cerrado, puñetazo
👏 klatschende hände, applaudieren applaus beifall gratulation großartig gut hand klatschen klatschend toll/clap, clapping hands applause approval awesome congrats congratulations excited good great/manos aplaudiendo, aplaudir palmas señal
🙌 zwei erhobene handflächen, erhoben feiern geste hurra hände/raised hands, raising celebration gesture hand hooray praise/manos levantadas celebrando, celebración gesto hurra mano
👐 offene hände, jazz offen umarmen umarmung/open hands, hand hug jazz swerve/manos abiertas
🤲 handflächen oben, beten gebet hand hände zusammen/palms up together, cupped dua hands pray prayer wish/palmas hacia arriba juntas, oración
🤝 handschlag, hände händeschütteln vereinbarung/handshake, agreement deal hand meeting shake/apretón manos, acuerdo
🙏 zusammengelegte handflächen, beten betend bitten danke danken gebet gefaltet grüßen zusammengelegt/pray, folded hands appreciate ask beg blessed bow cmon five gesture/manos oración, gracias mano orar favor rezar
✍️ schreibende hand, schreiben schreibend stift/writing hand, write/mano escribiendo, escribir lápiz
💪 angespannter bizeps, arm bodybuilder bro fitnessstudio gewichtheben muckies muskeln stark training/muscle, flexed biceps arm beast bench bodybuilder bro curls flex gains/bíceps flexionado, cómic fuerte músculo
👂 ohr, hören körperteil/ear, body ears hear hearing listen listening sound/oreja, cuerpo
👃 nase, körperteil riechen/nose, body noses nosey odor smell smells/nariz, cuerpo
🧠 gehirn, hirn intelligent intelligenz klug schlau/brain, intelligent smart/cerebro, inteligente
👀 augen, auge gesicht gucken schauen sehen/eyes, body eye face googly look looking omg peep see seeing/ojos, cara
👄 mund, kuss körperteil lippen lippenstift/lips, mouth beauty body kiss kissing lipstick/boca, labios
👶 baby, gesicht jung kind kleinkind locke/baby, babies children goo infant newborn pregnant young/bebé, joven niño
👦 junge, enkelsohn gesicht jung jünger kind munter sohn strahlend/boy, bright eyed child grandson kid son young younger/niño, joven
👧 mädchen, enkeltochter gesicht jung jünger kind munter strahlend tochter/girl, bright eyed child daughter granddaughter kid virgo young younger zodiac/niña, chica joven
👨 mann, erwachsen gesicht/man, adult bro/hombre, adulto
👩 frau, erwachsen gesicht/woman, adult lady/mujer, adulta
👴 älterer mann, alt erwachsen großeltern großvater mensch opa senior weise älter/older man, old adult bald elderly gramps grandfather grandpa wise/anciano, hombre mayor
👵 ältere frau, alt erwachsen großeltern großmutter mensch oma seniorin weise älter/older woman, old adult elderly grandma grandmother granny lady wise/anciana, mayor mujer
👮 polizist, beruf festnehmen gesetzeshüter gesicht person polizei polizistin uniform verhaften/cop, police officer apprehend arrest citation law over pulled undercover/agente policía, personas
👷 bauarbeiter, arbeit bau bauarbeiterin beruf gesicht helm person schutzhelm umbauen/construction worker, build fix hardhat hat man person rebuild remodel repair work/profesional construcción, casco obrero trabajador
🤷 schulterzuckende person, egal gleichgültig keine ahnung schultern zucken schulterzuckend weiß nicht zweifel/shrug, person shrugging doubt dunno guess idk ignorance indifference knows maybe/persona encogida hombros, duda encogerse indiferencia
🙋 person erhobenem arm, aufzeigen drankommen drannehmen frage geste hand heben hier ich sich/raising hand, person gesture here know me pick question raise/persona mano levantada, feliz gesto levantar
🏃 laufende person, eilig joggen laufen läufer läuferin marathon rennen schnell sport/runner, person running fast hurry marathon move quick race racing run/persona corriendo, carrera deporte maratón
🚶 fußgänger, fußgängerin gehen gehend person schlendern schlurfen wandern/walking, person amble gait hike man pace pedestrian stride stroll walk/persona caminando, andar caminar
👥 silhouette mehrerer büsten, personen/busts silhouette, bff bust everyone friend friends people/dos siluetas bustos
👪 familie, junge kind mutter vater/family, child/familia`,
  emoji_group_nature: `
🐶 hund/dog, face/perro
🐱 katzengesicht, gesicht katze miau miez miezekatze tier/cat, face animal kitten kitty pet/cara gato, mascota
🐭 mäusegesicht, gesicht maus mausgesicht nagetier tier/mouse, face animal/cara ratón
🔥 feuer, brennen flamme heiß/fire, af burn flame hot lit litaf tool/fuego, llama
🐰 hasengesicht, gesicht hase kaninchen karnickel langohr mümmelmann nager nagetier tier/rabbit, face animal bunny pet/cara conejo, mascota
🦊 fuchs, fuchsgesicht gesicht tier/fox face, animal/zorro, cara
🐻 bär, bärengesicht gesicht tier/bear, animal face grizzly growl honey/oso, cara
🐼 panda, gesicht pandabär pandagesicht tier/panda face, animal bamboo/panda, cara oso
🐨 koala, koalabär koalagesicht tier/koala, animal australia bear down face marsupial under/koala, cara marsupial
🐯 tigergesicht, gesicht raubkatze tier tiger/tiger, face animal big cat predator/cara tigre
🦁 löwe, gesicht löwengesicht sternzeichen tier tierkreis/lion, alpha animal face leo mane order rawr roar safari strong/león, cara leo zodiaco
🐮 kuhgesicht, gesicht kuh tier/cow, face animal farm milk moo/cara vaca
🐷 schweinegesicht, gesicht schwein tier/pig, face animal bacon farm pork/cara cerdo, gorrino
🐸 frosch, froschgesicht gesicht grün quak tier/frog, animal face/rana, cara
🐵 affengesicht, affe banane dschungel gesicht tier zoo/monkey face, animal banana/cara mono
🐔 huhn, geflügel henne tier tierkopf/chicken, animal bird ornithology/gallina, ave gallinácea pollo
🐧 pinguin, pinguinkopf tier vogel/penguin, animal antarctica bird ornithology/pingüino, ave
🐦 vogel, papagei taube tier vogelkopf/bird, animal ornithology/pájaro, ave pajarillo
🐤 küken, kükenkopf tier/baby chick, animal bird ornithology/pollito, ave pollo polluelo
🦆 ente, tier vogel/duck, animal bird ornithology/pato, ave
🦅 adler, tier vogel/eagle, animal bird ornithology/águila, ave
🦉 eule, raubvogel tier uhu vogel weise/owl, animal bird ornithology wise/búho, ave lechuza pájaro
🦇 fledermaus, tier vampir/bat, animal vampire/murciélago, vampiro
🐺 wolf, gesicht tier wolfsgesicht/wolf, animal face/lobo, cara
🐴 pferdegesicht, gesicht pferd pferdekopf tier/horse, face animal dressage equine farm horses/cara caballo
🦄 einhorn, einhorngesicht gesicht/unicorn, face/unicornio, cara
🐝 biene, honig honigbiene hummel insekt maja natur summ tier/bee, honeybee animal bumblebee honey insect nature spring/abeja, insecto miel
🐛 raupe, gefräßig insekt tier/bug, animal garden insect/bicho, gusano insecto
🦋 schmetterling, insekt schön/butterfly, insect pretty/mariposa, bonito insecto
🐌 schnecke, langsam tier/snail, animal escargot garden nature slug/caracol, caracola molusco
🐞 marienkäfer, glückskäfer insekt krabbel käfer punkte tier/lady beetle, animal garden insect ladybird ladybug nature/mariquita, cochinilla insecto
🐜 ameise, insekt tier/ant, animal garden insect/hormiga, antenas insecto
🕷️ spinne, insekt tier/spider, animal insect/araña, insecto
🐢 schildkröte, tier/turtle, animal terrapin tortoise/tortuga, galápago
🐍 schlange, schlangenträger sternzeichen tier tierkreis/snake, animal bearer ophiuchus serpent zodiac/serpiente, culebra reptil víbora
🦎 eidechse, reptil/lizard, animal reptile/lagarto, lagartija reptil
🐙 oktopus, krake meer tier tintenfisch/octopus, animal creature ocean/pulpo, cefalópodo octópodo
🦀 krebs, krabbe meer sternzeichen strand tierkreis/crab, cancer zodiac/cangrejo, animal cáncer zodiaco
🐠 tropenfisch, fisch tier/tropical fish, animal fishes/pez tropical
🐬 delfin, meer ozean strand tier/dolphin, animal beach flipper ocean/delfín, cetáceo
🐳 blasender wal, meer ozean tier/whale, spouting animal beach face ocean/ballena soltando chorro, agua
🦈 hai, fisch haifisch meer tier/shark, animal fish/tiburón, pez
⚡ hochspannung, blitz elektrizität gefahr gewitter hochspannungszeichen strom/zap, high voltage danger electric electricity lightning nature thunder thunderbolt/alto voltaje, electricidad peligro señal
🐘 elefant, tier/elephant, animal/elefante, paquidermo
🦒 giraffe, flecken tier/giraffe, animal spots/jirafa, manchas
❄️ schneeflocke, flocke kalt schnee schneien wetter winter/snowflake, cold snow weather/copo nieve, frío
🐑 schaf, bock mäh tier widder wolle/sheep, ewe animal baa farm female fluffy lamb wool/oveja, borrego cordero ovino
🌈 regenbogen, wetter/rainbow, gay genderqueer glbt glbtq lesbian lgbt lgbtq lgbtqia nature pride/arcoíris, colores lluvia
☀️ sonne, sonnenstrahlen sonnig strahlen wetter/sunny, sun bright rays space weather/sol, espacio rayos soleado
🦔 igel, stachelig stacheln tier/hedgehog, animal spiny/erizo, espinas púas
🌵 kaktus, dürre natur pflanze trockenzeit wüste/cactus, desert drought nature plant/cactus, planta
🎄 weihnachtsbaum, baum tanne weihnachten/christmas tree, celebration/árbol navidad, abeto celebración
🌲 nadelbaum, baum pflanze tannenbaum/evergreen tree, christmas forest pine/árbol hoja perenne
🌳 laubbaum, baum blätter grün laub pflanze wald/deciduous tree, forest green habitat shedding/árbol hoja caduca, caducifolio
🌴 palme, baum kokusnuss oase pflanze strand tropen/palm tree, beach plant tropical/palmera, árbol palma
🌱 spross, junge pflanze/seedling, plant sapling sprout young/planta joven, plantón
🌿 kräuter, blätter pflanze/herb, leaf plant/hierba, hoja verde
🍀 glücksklee, blatt glück klee kleeblatt pflanze silverster vier vierblättrig vierblättriges/four leaf clover, irish lucky plant/trébol cuatro hojas, suerte
🍁 ahornblatt, ahorn blatt herbst laub pflanze/maple leaf, falling/hoja arce
🍂 laub, blatt blätter fallendes herbst pflanze/fallen leaf, autumn fall falling/hojas caídas, caída
🍄 fliegenpilz, giftig pilz/mushroom, fungus toadstool/champiñón, hongo seta
💐 blumenstrauß, blumen bouquet/bouquet, anniversary birthday date flower love plant romance/ramo flores, bouquet
🌷 tulpe, blume blüte pflanze/tulip, blossom flower growth plant/tulipán, flor
🌹 rose, blume blüte pflanze/rose, beauty elegant flower love plant red valentine/rosa, flor
🌸 kirschblüte, blume blüte kirsche pflanze/cherry blossom, flower plant spring springtime/flor cerezo
🌻 sonnenblume, blume blüte pflanze sonne/sunflower, flower outdoors plant sun/girasol, flor sol
🌞 sonne gesicht, sonnengesicht sonnenschein/sun face, beach bright day heat shine sunny sunshine weather/sol cara, brillante
🌊 welle, meer/ocean, water wave nature surf surfer surfing/ola mar, océano`,
  emoji_group_food: `
🍎 roter apfel, frucht obst rot/apple, red diet food fruit health ripe/manzana roja, fruta poma
🍐 birne, frucht obst/pear, fruit/pera, fruta perilla
🍊 mandarine, apfelsine frucht obst orange vitamin/mandarin, tangerine citrus fruit nectarine orange vitamin/mandarina, fruta naranja
🍋 zitrone, frucht obst sauer zitrusfrucht/lemon, citrus fruit sour/limón, citrón cítrico fruta
🍌 banane, frucht obst schale/banana, fruit potassium/plátano, banana fruta
🍉 wassermelone, frucht melone obst wasser/watermelon, fruit/sandía, fruta
🍇 trauben, frucht obst traube wein/grapes, dionysus fruit grape/uvas, agracejo fruta racimo uva
🍓 erdbeere, beere essen frucht obst/strawberry, berry fruit/fresa, fresón fruta
🫐 blaubeeren, beere blau blaubeere essen frucht heidelbeere heidelbeeren lebensmittel nahrung obst/blueberries, berries berry bilberry blue blueberry food fruit/arándanos, arándano azul baya frutos bosque mirtilo
🍒 kirschen, frucht kirsche obst/cherries, berries cherry fruit red/cerezas, cereza fruta guindas
🍑 pfirsich, frucht obst/peach, fruit/melocotón, durazno fruta
🥭 mango, essen frucht früchte obst shaker tropisch/mango, food fruit tropical/mango, fruta tropical
🍍 ananas, frucht obst/pineapple, colada fruit pina tropical/piña, ananás fruta
🥥 kokosnuss, colada essen frucht palme piña/coconut, colada palm piña/coco, palmera piña colada
🥝 kiwi, frucht obst/kiwi fruit, food/kiwi, comida fruta
🍅 tomate, essen gemüse obst/tomato, food fruit vegetable/tomate, ensalada fruta verdura
🥑 avocado, essen frucht/avocado, food fruit/aguacate, comida fruta
🥦 brokkoli, broccoli essen gemüse gemüsekohl kohl/broccoli, cabbage wild/brócoli, col repollo
🥬 blattgemüse, blattgrün essen gemüse grünkohl grünzeug kohl kraut mangold pak choi/leafy green, bok burgers cabbage choy kale lettuce salad/verdura hoja verde, bok choy col kale lechuga pak choi
🥒 gurke, essen gemüse scheiben/cucumber, food pickle vegetable/pepino, comida pepinillo verdura
🌶️ peperoni, chili paprika pfeffer pflanze scharf/hot pepper/chile picante, planta
🌽 maiskolben, gemüse mais/corn, ear crops farm maize maze/espiga maíz, mazorca mijo
🥕 karotte, gemüse mohrrübe möhre/carrot, food vegetable/zanahoria, comida verdura
🧄 knoblauch, essen geschmack lebensmittel nahrung würze zutat/garlic, flavoring/ajo, condimento vampiro
🧅 zwiebel, essen geschmack gewürz lebensmittel nahrung würze/onion, flavoring/cebolla, condimento llorar
🍺 bierkrug, bar bier krug oktoberfest prost weizenbier/beer, mug alcohol ale bar booze drink drinking drinks octoberfest oktoberfest/jarra cerveza, bar restaurante
🍞 brot, brotlaib essen kohlenhydrate laib toast weizen weißbrot/bread, carbs food grain loaf restaurant toast wheat/pan molde, rebanada tostada
🥐 croissant, corissant französisch frühstück frühstückshörnchen/croissant, bread breakfast crescent food french roll/cruasán, bollo comida croissant francés
🥨 brezel, brezen brezn essen gedreht oktoberfest/pretzel, convoluted twisted/bretzel, galleta salada pretzel
🧀 käsestück, käse/cheese, wedge/cuña queso, trozo
🥚 ei, frühstück frühstücksei/egg, breakfast food/huevo, comida
🍳 spiegelei bratpfanne, braten kochen pfanne/fried egg, cooking breakfast easy fry frying over pan restaurant side sunny/cocinar, freír huevo sartén
🥩 fleischstück, essen fleisch kotelett lammkotelett rot schnitzel schweinekotelett steak/cut meat, chop lambchop porkchop red steak/corte carne, chuleta filete
🍗 hähnchenschenkel, fleisch geflügel hühnerbein restaurant/poultry leg, bone chicken drumstick hungry turkey/muslo pollo, restaurante
🍔 hamburger, burger fast food restaurant/hamburger, burger eat fast food hungry/hamburguesa, burger
🍟 pommes frites, fritten/fries, french fast food/patatas fritas, papas restaurante
🍕 pizza, pizzastück pizzeria/pizza, cheese food hungry pepperoni slice/pizza, porción restaurante
🥗 salat, blattgemüse essen gesund grün/green salad, food/ensalada, bol comida verde
🍝 spaghetti, essse nudeln tomatensoße pasta restaurant/spaghetti, food meatballs pasta restaurant/espagueti, pasta restaurante
🍣 sushi, japanisches gericht restaurant/sushi, food/sushi, restaurante
🍦 softeis, eis/icecream, soft ice cream dessert food restaurant serve sweet/cucurucho helado, dulce restaurante
🎂 geburtstagskuchen, essen feier geburtstag geburtstagstorte happy birthday kerzen kuchen lebensmittel torte/birthday, cake bday celebration dessert happy pastry sweet/tarta cumpleaños, celebración
🍪 keks, cookie plätchen/cookie, chip chocolate dessert sweet/galleta, dulce pasta postre
🍫 schokoladentafel, essen schokolade süßigkeit/chocolate bar, candy dessert halloween sweet tooth/tableta chocolate, barra restaurante
☕ heißgetränk, cafe dampfend getränk heiß kaffee tasse tee trinken/coffee, hot beverage cafe caffeine chai drink morning steaming tea/bebida caliente, café té
🍵 teetasse ohne henkel, getränk grüner tee oolong schale/tea, teacup without handle beverage cup drink oolong/tazón té, bebida taza
🍷 weinglas, alkohol bar glas wein/wine glass, alcohol bar beverage booze club drink drinking drinks restaurant/copa vino, bar bebida vaso`,
  emoji_group_travel: `
🚗 auto, fahren fahrzeug rot verkehr/car, automobile driving vehicle/coche, automóvil vehículo
🚕 taxi, auto fahrzeug/taxi, cab cabbie car drive vehicle yellow/taxi, coche vehículo
🚌 bus, fahrzeug schulbus/bus, school vehicle/autobús, bus transporte
🚑 krankenwagen, ambulanz notfall/ambulance, emergency vehicle/ambulancia, asistencia médica transporte vehículo
🚒 feuerwehrauto, brand löschfahrzeug/fire engine, truck/coche bomberos, camión fuego vehículo
🚓 polizeiwagen, polizei streifenwagen/police car, cops patrol/coche policía, patrulla vehículo
🚚 lieferwagen, lastwagen lkw/truck, delivery car drive vehicle/camión reparto, mercancías transporte vehículo
🚜 traktor, bauernhof landwirtschaft trecker/tractor, vehicle/tractor, agricultura vehículo
🏎️ rennauto, autorennen/racing car, zoom/coche carreras
🏍️ motorrad, moped motorrennen/motorcycle, racing/moto, carreras motocicleta vehículo
🛵 motorroller, motoroller roller vespa/motor scooter/scooter, escúter moto
🚲 fahrrad, bmx rad radeln radler spinning/bike, bicycle class cycle cycling cyclist gang ride spin spinning/bicicleta, bici vehículo
🛴 tretroller, roller/kick scooter/patinete
🚂 dampflokomotive, bahn dampf dampflok fahrzeug lokomotive schiene zug/steam locomotive, caboose engine railway train trains travel/locomotora vapor, tren vehículo
🚆 zug, bahn eisenbahn ice/train2, train arrived choo railway/tren, ferrocarril vehículo
🚇 bahn, metro/metro, subway travel/metro, subterráneo suburbano transporte
🚋 straßenbahnwagen, straßenbahn tram tramwagen transport verkehrsmittel waggon/train, tram car bus trolley trolleybus/vagón tranvía, vehículo
🚁 hubschrauber, fliegen helikopter reisen/helicopter, copter roflcopter travel vehicle/helicóptero, aspas rotores vehículo volar
✈️ flugzeug, flieger/airplane, aeroplane fly flying jet plane travel/avión, aeroplano
🚀 rakete, all weltraum/rocket, launch rockets space travel/cohete, espacio vehículo
🛰️ satellit, sputnik weltraum/artificial satellite, space/satélite, espacio vehículo
⛵ segelboot, boot/boat, sailboat resort sailing sea yacht/velero, barco vela yate
🚢 schiff, dampfer kreuzfahrtschiff traumschiff/ship, boat passenger travel/barco, vehículo
⚓ anker, hafen meer/anchor, ship tool/ancla, barco gancho
⛽ tanksäule, benzin tanke tanken tankstelle/fuelpump, fuel pump diesel gas gasoline station/surtidor gasolina, bomba combustible
🚦 vertikale verkehrsampel, ampel horizontal/vertical traffic light, drove intersection signal stop stoplight/semáforo, luz vertical señales tráfico
🗺️ weltkarte, karte landkarte reisen welt/world map/mapa mundial, mapamundi mundo
🧭 kompass, himmelsrichtung magnetisch navigation orientierung richtung windrose/compass, direction magnetic navigation orienteering/brújula, compás magnético navegación orientación
🗽 freiheitsstatue, amerika freiheit/statue liberty, new ny nyc york/estatua libertad, nueva ny nyc york
🗼 tokyo tower, fernsehturm tokio/tokyo tower/torre tokio
🏰 schloss, bauwerk burg europa europäisch gebäude märchen märchenschloss/european castle, building/castillo europeo, construcción
🏠 haus, gebäude zuhause/house, building country heart home ranch settle simple suburban suburbia where/casa, vivienda
🏡 haus garten, baum/house garden, building country heart home ranch settle simple suburban suburbia where/casa jardín, construcción vivienda
🏢 bürogebäude, hochhaus/office, building city cubical job/edificio oficinas, construcción
🏥 krankenhaus, ambulanz arzt gebäude krank medizin notaufnahme/hospital, building doctor medicine/hospital, doctor edificio medicina médico
🏦 bank, gebäude geld/bank, building/banco, banca edificio
🏨 hotel, gebäude unterkunft übernachten/hotel, building/hotel, alojamiento edificio turismo
🏫 schule, gebäude schulgebäude/school, building/colegio, edificio escuela
🏭 fabrik, fabrikgebäude gebäude/factory, building/fábrica, edificio industria
⛪ kirche, christ christentum christlich gebäude kreuz religion/church, bless chapel christian cross religion/iglesia, cristianismo cruz edificio religión
🏛️ antikes gebäude, antik klassizistisch/classical building/edificio clásico
🏔️ schneebedeckter berg, gebirge kalt schnee/mountain snow, capped cold/montaña nieve, frío
🌋 vulkan, ausbruch berg lava vulkanausbruch wetter/volcano, eruption mountain nature/volcán, erupción volcánica
🏖️ strand sonnenschirm, meer/beach umbrella/playa sombrilla
🏝️ einsame insel, einsam meer palme strand verlassen/desert island/isla desierta
⛺ zelt, camping campingurlaub zeltplatz/tent, camping/tienda campaña, camping vacaciones
🌍 globus europa afrika, erde weltkugel/earth africa, globe showing europe world/globo terráqueo mostrando europa áfrica, mundo planeta tierra`,
  emoji_group_activities: `
⚽ fußball/soccer, ball/fútbol
🏀 basketball, ball korb sport/basketball, ball hoop sport/balón baloncesto, canasta deporte
🏈 football, american amerika ball sport super bowl/football, american ball bowl sport super/balón fútbol americano, deporte
⚾ baseball, ball/baseball, ball sport/béisbol, balón baseball pelota
🎾 tennisball, ball sport tennis/tennis, ball racquet sport/pelota tenis, deporte
🏐 volleyball, ball sport/volleyball, ball game/pelota voleibol, balón juego
🏉 rugbyball, ball rugby sport/rugby football, ball sport/balón rugby, deporte
🎵 musiknote, lied melodie musik note/musical note, music sound/nota musical, música
🏓 tischtennis, ball ping pong schläger spiel sport/ping pong, ball bat game paddle pingpong table tennis/tenis mesa, juego pelota ping pong
🏸 badminton, federball schläger/badminton, birdie game racquet shuttlecock/bádminton, pluma raqueta volante
🏒 eishockey, schläger puck hockey/ice hockey, game puck stick/hockey sobre hielo, disco palo
🎯 darts, dart pfeil spiel volltreffer zielscheibe/dart, bullseye bull direct entertainment game hit target/diana, blanco juego
⛳ golffahne, golfplatz/golf, flag hole sport/banderín hoyo, golf
🏹 pfeil bogen/bow arrow, archer archery sagittarius tool weapon zodiac/arco flecha, arquero sagitario zodiaco
🎣 angel fisch, angeln entspannung/fishing pole fish, entertainment sport/caña pescar, entretenimiento esparcimiento pesca pez
🥊 boxhandschuh, boxen handschuh sport/boxing glove/guante boxeo, deporte
🥋 kampfsportanzug, judo kampfkunst kampfsport karate taekwondo/martial arts uniform, judo karate taekwondo/uniforme artes marciales, judo kárate taekwondo
🛹 skateboard, board brett räder fahren skaten skater/skateboard, board skate skater wheels/monopatín, skateboard tabla
⛸️ schlittschuh, eislauf/ice skate, skating/patín hielo
🎿 ski, stöcke/ski, skis snow sport/esquís, esquí esquíes nieve
🏂 snowboarder, snowboard snowboarden snowboarderin sport/snowboarder, ski snow snowboard sport/practicante snowboard, nieve
🏋️ gewichtheber, gewicht gewichtheberin hantel muskeln person schwer sport stark training/weight lifting, person weights barbell bodybuilder deadlift lifter powerlifting weightlifter workout/persona levantando pesas, halterofilia levantador peso
🤸 rad schlagende person, akrobatik bodenturnen gymnastik schlagen radschlag sport turner turnerin/cartwheeling, person active cartwheel excited flip gymnastics happy somersault/persona haciendo voltereta lateral, acrobacia gimnasia pirueta rueda
🏊 schwimmer, kraulen person pool schwimmbecken schwimmen schwimmerin sport triathlon wasser/swimmer, person swimming freestyle sport swim triathlon/persona nadando, nadar natación
🚴 radfahrer, fahrrad person rad radeln radfahren radfahrerin sport tour france/bicyclist, person biking bicycle bike cycle cyclist riding sport/persona bicicleta, ciclismo ciclista
🧗 bergsteiger, fels kletterer klettern person sport/climbing, person climb climber mountain rock scale up/persona escalando, alpinista escalador
🧘 person lotossitz, burmesischer sitz frau lotussitz meditation schneidersitz yoga zen/lotus position, person cross legged legs meditation peace relax serenity yoga yogi/persona posición loto, meditación yoga
🏆 pokal, bundesliga champion gewinnen preis sieger sport trophäe/trophy, champion champs prize slay sport victory win winning/trofeo, premio
🥇 goldmedaille, erster gewinn medaille platz/1st place medal, first gold/medalla oro, primero
🥈 silbermedaille, medaille platz zweiter/2nd place medal, second silver/medalla plata, segundo
🥉 bronzemedaille, dritter medaille platz/3rd place medal, bronze third/medalla bronce, tercero
🏅 sportmedaille, gewinn goldmedaille medaille/medal sports, award gold winner/medalla deportiva, premio
🎫 ticket, konzert unterhaltung/ticket, admission stub/tique, acceso admisión
🎭 masken, kunst theater unterhaltung/performing arts, actor actress art entertainment mask theater theatre thespian/máscaras teatro, actuación arte artes escénicas entretenimiento
🎨 mischpalette, farben kunst künstler palette/art, artist palette artsy arty colorful creative entertainment museum painter painting/paleta pintor, arte artista pintura
🎬 filmklappe, film klappe unterhaltung/clapper, board action movie/claqueta, cine entretenimiento película
🎤 mikrofon, karaoke singen unterhaltung/microphone, karaoke mic music sing sound/micrófono, entretenimiento karaoke micro
🎧 kopfhörer, musik unterhaltung/headphones, headphone earbud sound/auricular, cascos
🎹 klaviatur, instrument klavier musik musikinstrument piano tastatur tasten/musical keyboard, instrument music piano/teclado musical, instrumento música piano
🎸 gitarre, instrument musik musikinstrument/guitar, instrument music strat/guitarra, instrumento musical música
🎲 spielwürfel, casino spiel unterhaltung würfel würfeln zufall/game, dice entertainment/dado, juego
🧩 puzzleteil, bestandteile hinweise hobby passen puzzeln puzzle puzzlestück puzzleteile spiel teile/jigsaw, puzzle piece clue interlocking/pieza puzle, conectar pista rompecabezas
🎮 gamepad, gaming unterhaltung videospiel/video game, controller entertainment/mando videoconsola, juego videojuego`,
  emoji_group_objects: `
💡 idee, glühbirne/electric light bulb, idea/bombilla
🔦 taschenlampe, lampe licht/flashlight, electric light tool torch/linterna, luz
🕯️ kerze, licht/candle, light/vela, luz
⌚ armbanduhr, uhr zeit/watch, clock time/reloj
📱 mobiltelefon, handy iphone smartphone telefonieren/iphone, mobile phone cell communication telephone/teléfono móvil, celular
💻 laptop, bildschirm computer computermonitor monitor notebook pc/computer, laptop office pc personal/ordenador portátil, pc personal
⌨️ tastatur, computer keyboard/keyboard, computer/teclado, ordenador
🖥️ desktopcomputer, bildschirm computer desktop imac monitor/desktop computer, monitor/ordenador sobremesa
🖨️ drucker, computer/printer, computer/impresora, ordenador
🖱️ computermaus, computer maus/computer mouse/ratón ordenador
💾 diskette, datenträger/floppy disk, computer/disquete, disco
💿 cd, blu ray dvd/cd, optical disk blu ray computer dvd/disco óptico, cd
📷 fotoapparat, fotos kamera/camera, photo selfie snap tbt trip video/cámara fotos
🎥 filmkamera, film kino unterhaltung/movie camera, bollywood cinema film hollywood record/cámara cine, entretenimiento película
📞 telefonhörer, anrufen hörer kommunikation telefon/telephone receiver, communication phone voip/auricular teléfono, comunicación
📺 fernseher, fernsehen film tv/tv, television video/televisión, tv
📻 radio, musik/radio, entertainment tbt video/radio
🎙️ studiomikrofon, mikrofon/studio microphone, mic music/micrófono estudio, música
⏱️ stoppuhr, uhr zeit/stopwatch, clock time/cronómetro, reloj
⏰ wecker, uhr uhrzeit zeit/alarm clock, hours hrs late time waiting/reloj despertador, alarma
🕰️ kaminuhr, tick tack uhr/mantelpiece clock, time/reloj sobremesa
⏳ laufende sanduhr, prozess vorgang läuft/hourglass flowing sand, not done hours timer waiting yolo/reloj arena tiempo, cayendo temporizador
📡 satellitenschüssel, antenne sat schüssel satschüssel/satellite, antenna aliens contact dish science/antena satélite, comunicación
🔋 batterie, akku/battery/pila, batería
🔌 netzstecker, stecker stromstecker/electric plug, electricity/enchufe eléctrico, corriente electricidad
🧯 feuerlöscher, feuer löschen/fire extinguisher, extinguish quench/extintor, apagar extinguir incendio
🗑️ papierkorb, abfalleimer/wastebasket, can garbage trash waste/papelera, basura cubo
🎓 doktorhut, abschlussfeier diplom/mortar board, graduation cap celebration clothing education hat scholar/birrete, celebración gorro graduación
💸 geldschein flügeln, bank euro geld knete moneten/money wings, bank banknote bill billion cash dollar fly million note pay/billete alas, banco dinero
💵 dollar banknote, geld geldschein währung/dollar, banknote bank bill currency money note/billete dólar, banco dinero
💶 euro banknote, euroschein geld geldschein/euro, banknote 100 bank bill currency money note rich/billete euro, banco dinero
💰 geldsack, geld moneten reich sack/moneybag, money bag bank bet billion cash cost dollar gold million/bolsa dinero, dólares
💳 kreditkarte, bankkarte ec karte geldkarte guthaben/credit card, bank cash charge money pay/tarjeta crédito
💎 edelstein, diamant/gem, stone diamond engagement jewel money romance wedding/piedra preciosa, diamante gema joya
⚖️ waage, gerechtigkeit gewicht werkzeug wiegen/balance scale, justice libra scales tool weight zodiac/balanza, justicia libra peso zodiaco
🧰 werkzeugkasten, box handkasten kasten kiste mechaniker rote werkzeug werkzeugkiste werkzeugkoffer/toolbox, box chest mechanic red tool/caja herramientas, armario herramienta mecánico
🔧 schraubenschlüssel, werkzeug/wrench, home improvement spanner tool/llave inglesa, herramienta
🔨 hammer, werkzeug/hammer, home improvement repairs tool/martillo, herramienta
👑 krone, kopfbedeckung könig königin majestät/crown, clothing family king medieval queen royal royalty win/corona, accesorios complementos reina rey
🔩 mutter schraube/nut bolt, home improvement tool/tornillo tuerca, herramienta
⚙️ zahnrad, werkzeug/gear, cog cogwheel tool/engranaje, herramienta
🧱 ziegelstein, bauen grenze klinker mauer mauerwerk mörtel wand ziegel ziegelsteine zugemauert/bricks, brick clay mortar wall/ladrillo, arcilla cemento muro pared
⛓️ ketten, eisen kette/chains, chain/cadenas, cadena
🧲 magnet, anziehung anziehungskraft hufeisen magnetisch pole positiv negativ form/magnet, attraction horseshoe magnetic negative positive shape/imán, atracción herradura magnético
💣 bombe, comic dynamit explodieren/bomb, boom comic dangerous explosion hot/bomba, cómic emoción
🛡️ schutzschild, schild/shield, weapon/escudo, defensa
🔮 kristallkugel, wahrsager zukunft/crystal ball, fairy fairytale fantasy fortune future magic tale tool/bola cristal, adivinación buena fortuna
🔭 teleskop, himmel/telescope, contact extraterrestrial science tool/telescopio, astronomía instrumento
🔬 mikroskop, labor untersuchen wissenschaft/microscope, experiment lab science tool/microscopio, instrumento laboratorio
🩹 heftpflaster, pflaster verletzt wunde/adhesive bandage/tirita, apósito
💊 kapsel, arznei arzt medizin pille tabletten/pill, doctor drugs medicated medicine pills sick vitamin/píldora, comprimido medicina médico pastilla
💉 spritze, arzt impfen impfung injektion kanüle nadel/syringe, doctor flu medicine needle shot sick tool vaccination/jeringuilla, aguja jeringa medicina médico
🩸 blutstropfen, blutspende flüssigkeit medizin menstruation/drop blood, bleed donation injury medicine menstruation/gota sangre, donación donar herida medicina
🧬 dna, biologe biologie biologin dns evolution gen genetik genmanipulation leben/dna, biologist evolution gene genetics life/adn, biólogo evolución gen genética vida
🦠 mikrobe, amöbe amöben bakterie bakterien einzeller medizin virus wissenschaft/microbe, amoeba bacteria science virus/microbio, ameba bacteria germen virus
🧪 reagenzglas, chemie chemikalie chemiker experiment labor substanz versuche wissenschaft/test tube, chemist chemistry experiment lab science/tubo ensayo, ciencia experimento laboratorio química químico
🌡️ thermometer, temperatur wetter/thermometer, weather/termómetro, temperatura
🧹 besen, fegen hexe hexenbesen kehren reinigen sauber machen säubern/broom, cleaning sweeping witch/escoba, barrer bruja fregar
🧺 korb, bauernhof landwirtschaft picknick tragekorb wäsche wäschekorb/basket, farming laundry picnic/cesta, colada cosecha pícnic
🧻 küchenrolle, hygiene klopapier papierrolle papiertücher toilette toilettenpapier wc papier/roll paper, toilet towels/rollo papel, absorbente higiénico
🛁 badewanne, bad badezimmer dusche/bathtub, bath/bañera, baño
🧼 seife, baden putzen reinigen riegel sauber machen schaum schäumen seifenschale seifenstück/soap, bar bathing clean cleaning lather soapdish/jabón, bañarse enjabonarse jabonera lavarse pastilla
🔑 schlüssel, passwort schließen/key, keys lock major password unlock/llave, contraseña
🗝️ alter schlüssel, alt schloss/old key, clue lock/llave antigua
🚪 tür, eingang geschlossen/door, back closet front/puerta
🛋️ sofa lampe, couch/couch lamp, hotel/sofá lámpara, hotel
🛏️ bett, hotel schlafen übernachtung/bed, hotel sleep/cama, dormir hotel
🧸 teddybär, bär kuscheltier plüschteddy plüschtier spielwaren spielzeug stoffbär stofftier teddy/teddy bear, plaything plush stuffed toy/osito peluche, juguete oso
🖼️ gerahmtes bild, gemälde kunst malen rahmen zeichnen zeichnung/framed picture, art frame museum painting/cuadro enmarcado, marco museo
🛒 einkaufswagen, einkaufen/shopping cart, trolley/carrito compra, carro supermercado
🎁 geschenk, feier geburtstag schachtel schleife verpackt weihnachten überraschung/gift, wrapped birthday bow box celebration christmas present surprise/regalo, celebración envoltorio presente envuelto
🎈 luftballon, ballon feier geburtstag/balloon, birthday celebrate celebration/globo, celebración
🎉 konfettibombe, böller feier juhu knaller konfetti party super yay/tada, party popper awesome birthday celebrate celebration excited hooray woohoo/cañón confeti, celebración fiesta
✉️ briefumschlag, brief mail/envelope, mail email letter/sobre, carta correo
📧 mail, brief symbol post/mail, email letter/correo electrónico, comunicación sobre
📦 paket, päckchen/package, box communication delivery parcel shipping/paquete, caja
📜 schriftrolle, papier/scroll, paper/pergamino, papel
📄 vorderseite eines blattes, dokument papier seite/page facing up, document paper/página hacia arriba, anverso documento
📊 balkendiagramm, balken diagramm/bar chart, data graph/gráfico barras
📈 aufwärtstrend, diagramm kurve steigend/chart upwards trend, increasing data graph growth right up upward/gráfica evolución ascendente, gráfico tendencia
📉 abwärtstrend, diagramm fallend kurve/chart downwards trend, decreasing data down downward graph negative/gráfica evolución descendente, gráfico tendencia
📅 kalender, datum kalenderblatt/date, calendar/calendario, fecha
📋 klemmbrett, clipboard clpboard zwischenablage/clipboard, do list notes/portapapeles, papeles pinza tabla
📁 ordner, akten büro dokument geschlossen/file folder/carpeta archivos, archivo
📰 zeitung, medien nachrichten presse/newspaper, communication news paper/periódico, diario
📓 notizbuch, notizen/notebook/cuaderno, libreta
📕 geschlossenes buch, geschlossen/closed book, education/libro cerrado
📗 grünes buch, grün lesen/green book, education fantasy library reading/libro verde
📘 blaues buch, blau/blue book, education fantasy library reading/libro azul
📙 orangefarbenes buch, orangefarben/orange book, education fantasy library reading/libro naranja
📚 bücherstapel, bücher fantasie lesen roman/books, book education fantasy knowledge library novels reading school study/libros, libro
📖 offenes buch, bibliothek blättern geöffnet lernen lesen offen seite/book, open education fantasy knowledge library novels reading/libro abierto
🔖 lesezeichen, etikett lesen/bookmark, mark/marcapáginas, marcador
🔗 linksymbol, kettenglieder verknüpfen verknüpfung verknüpfungssymbol zwei ringe/link, links/eslabón
📎 büroklammer/paperclip/clip
📐 dreieckiges lineal, geodreieck/triangular ruler, angle math rule set slide triangle/escuadra, regla triangular triángulo
📏 lineal/straight ruler, angle edge math straightedge/regla
📌 reißzwecke, anpinnen/pushpin, collage pin/chincheta, tachuela
✂️ schere, schneiden schnipp/scissors, cut cutting paper tool/tijeras, cortar herramienta
✏️ bleistift, stift/pencil2, pencil/lápiz, escolar escribir lapicero
📝 papier bleistift, kurzmitteilung nachricht notiz schreibblock schreiben/memo, communication media notes pencil/cuaderno notas, comunicación
🔍 lupe links, suche vergrößerungsglas/mag, magnifying glass tilted left lab pointing science search tool/lupa orientada hacia izquierda, buscar
🔒 geschlossenes schloss, datenschutz geschlossen sicherheit/lock, locked closed private/candado cerrado, cerrar`,
  emoji_group_symbols: `
✅ erledigt, haken ok/white heavy check mark/hecho, marca
☑️ abgehaktes kästchen, abstimmungsfeld häkchen ankreuz feld wahlurne/ballot box check, checked done off tick/casilla marca verificación, selección
✔️ kräftiges häkchen, abhaken erledigt fertig haken/heavy check mark, checked checkmark done tick/marca verificación, selección
❌ kreuzzeichen, abbrechen durchgestrichen mal multiplikation multiplizieren rotes kreuz/cross mark, cancel multiplication multiply/marca cruz, cancelar tachado tachar
❎ angekreuztes kästchen, feld kreuz kreuzsymbol quadrat/negative squared cross mark, button multiplication multiply square/botón marca cruz, casilla
➕ plus, addieren mathe pluszeichen/heavy plus sign/más, signo suma
➖ minus, mathe minuszeichen/heavy minus sign, math/menos, resta signo
➗ geteilt durch, division divisionszeichen geteiltzeichen mathe/heavy division sign, divide math/división, signo
✖️ mal, abbrechen multiplikation multiplikationszeichen multiplizieren/heavy multiplication, multiply cancel sign/multiplicación, cancelar marca prohibido signo
❓ rotes fragezeichen, frage rot satzzeichen warum wieso/question, red mark punctuation/interrogación roja, pregunta puntuación signo
❗ rotes ausrufezeichen, rot satzzeichen/exclamation, red mark punctuation/exclamación roja, puntuación signo
‼️ doppeltes ausrufezeichen, doppelt muss rot satzzeichen/bangbang, double exclamation mark punctuation/exclamación doble, puntuación sorpresa
⁉️ ausrufe fragezeichen, ausrufezeichen rot satzzeichen/interrobang, exclamation question mark punctuation/exclamación interrogación
⚠️ warnung, achtung dreieck vorsicht warnschild/warning, caution/advertencia, cuidado señal
🚫 verboten, kein zutritt zeichen verbotszeichen/no entry sign, prohibited forbidden not smoke/prohibido, entrar no pasar prohibición
⛔ zutritt verboten, einbahnstrasse kein keine durchfahrt schild/no entry, do fail forbidden not pass prohibited traffic/dirección prohibida, no prohibido señal
🛑 stoppschild, achteckig schild stopp/stop sign, octagonal/señal stop, octágono parada
🔞 minderjährige verboten, erwachsene mindestalter nicht jugendfrei zeichen durchgestrichener 18/underage, no one under eighteen 18 age forbidden not prohibited restriction/prohibido menos 18 años, no apto menores
♻️ recycling symbol, grüne punkt grüner/recycle, recycling symbol/símbolo reciclaje, reciclar señal universal sólido
⚜️ lilie, fleur lis/fleur lis, knights/flor lis
✨ funkelnde sterne, funkel funkeln/sparkles, magic sparkle star/chispas, bengala estrellas
⭕ hohler roter kreis, großer rot/hollow red circle, heavy large/círculo rojo hueco, aro
💯 100 punkte, punktestand volle punktzahl/100, hundred points agree clearly definitely faithful fleek full keep perfect/cien puntos, 100 pleno
💢 ärger, comic wut/anger, symbol angry comic mad upset/símbolo enfado, cómic enfadado
💬 sprechblase drei punkten, comic dialog gespräch unterhaltung/speech balloon, bubble comic dialog message sms talk text typing/bocadillo diálogo, conversación cómic
💭 gedankenblase, comic nachdenken/thought balloon, bubble cartoon cloud comic daydream decisions dream idea invent invention/bocadillo pensamiento, burbuja cómic
🗯️ sprechblase wütende aussage rechts, wütend/right anger bubble, angry balloon mad/bocadillo enfado derecha, cabreo rabia
💤 schlafen, buchstaben comic gähn langweilig müde nickerchen schlaf schnarchen zzz öde/zzz, comic good goodnight night sleep sleeping sleepy tired/símbolo sueño, cómic dormir zzz
🔔 glocke, ding dong klingeling ton eingeschaltet/bell, break church sound/campana
🔕 durchgestrichene glocke, kein ton leise ausgeschaltet/no bell, slash forbidden mute not prohibited quiet silent sound/campana signo cancelación, ruido
📣 megafon, jubel lautsprecher/mega, megaphone cheering sound/megáfono, comunicación
📢 lautsprecher, megafon schallendes/loudspeaker, address communication loud public sound/altavoz mano, comunicación
⬆️ pfeil oben, aufwärts aufwärtspfeil norden/arrow up, cardinal direction north/flecha hacia arriba, dirección norte
↗️ pfeil rechts oben, nordosten/arrow upper right, up direction intercardinal northeast/flecha hacia esquina superior derecha, arriba dirección noreste
➡️ pfeil rechts, osten rechtspfeil/arrow right, cardinal direction east/flecha hacia derecha, dirección este
↘️ pfeil rechts unten, südosten/arrow lower right, down direction intercardinal southeast/flecha hacia esquina inferior derecha, abajo dirección sudeste
⬇️ pfeil unten, abwärts abwärtspfeil süden/arrow down, cardinal direction south/flecha hacia abajo, dirección sur
↙️ pfeil links unten/arrow lower left, down direction intercardinal southwest/flecha hacia esquina inferior izquierda, abajo dirección suroeste
⬅️ pfeil links, linkspfeil westen/arrow left, cardinal direction west/flecha hacia izquierda, oeste
↖️ pfeil links oben, nordwesten/arrow upper left, up direction intercardinal northwest/flecha hacia esquina superior izquierda, arriba dirección noroeste
↕️ pfeil oben unten, entgegengesetzt/arrow up down/flecha arriba abajo, dirección
↔️ pfeil links rechts, entgegengesetzt/left right arrow/flecha izquierda derecha, dirección
🔄 pfeile gegen uhrzeigersinn, kreisförmige/arrows counterclockwise, button again anticlockwise arrow deja refresh rewindershins vu/flechas sentido antihorario, dirección señal recarga
🔙 back pfeil, links zurück/back, arrow/flecha back, atrás izquierda
🔚 end pfeil, ende zeichen links/end, arrow/flecha end, final izquierda
🔜 soon pfeil, bald zeichen rechts/soon, arrow brb omw/flecha soon, derecha
🔝 top pfeil, oben zeichen/top, arrow homie up/flecha top, arriba hacia
▶️ wiedergabe, abspielen dreieck pfeil rechts/arrow forward, play button right triangle/reproducir, botón reproducción flecha triángulo
⏸️ pause, keycap streifen tastenkappe vertikal/pause button, bar double vertical/pausa, barras botón vertical
⏹️ stopp, aufnahme stoppen keycap quadrat tastenkappe/stop button, square/detener, botón cuadrado parar
⏩ doppelpfeile rechts, doppelpfeil vorwärts weiter überspringen/fast forward, button arrow double/avance rápido, avanzar doble flecha
⏪ zurückspulen, doppelpfeil doppelpfeile links dreieck pfeil vorheriger titel zurück/rewind, fast reverse button arrow double/retroceso rápido, flecha doble izquierda rebobinado rebobinar
🔀 zufallsmodus, gekreuzt pfeile richtung verschlungene rechts/twisted rightwards arrows, shuffle tracks button arrow crossed/reproducción aleatoria, cruzado flechas entrecruzadas
🔁 wiederholen, uhrzeigersinn keycap pfeile tastenkappe/repeat, button arrow clockwise/repetir, flechas repetición
🔴 roter punkt, ball rot/red circle, geometric/círculo rojo, geometría
🟠 oranger punkt, form kreis orange scheibe/orange circle/círculo naranja
🟡 gelber punkt, form gelb gelbe scheibe kreis/yellow circle/círculo amarillo
🟢 grüner punkt, form grün grüne scheibe kreis/green circle/círculo verde
🔵 blauer punkt, ball blau großer kreis/large blue circle, geometric/círculo azul, geometría
🟣 lila punkt, form kreis scheibe violett/purple circle/círculo morado, lila púrpura
🟤 brauner punkt, braun braune scheibe kreis form/brown circle/círculo marrón
⚫ schwarzer punkt, ball großer kreis rund schwarz/black circle, geometric/círculo negro, geometría
⚪ weißer punkt, ball großer kreis weiß/white circle, geometric/círculo blanco, geometría
🟥 rotes quadrat, form rot viereck/red square, card penalty/cuadrado rojo
🟧 oranges quadrat, form orange viereck/orange square/cuadrado naranja
🟨 gelbes quadrat, form gelb viereck/yellow square, card penalty/cuadrado amarillo
🟩 grünes quadrat, form grün viereck/green square/cuadrado verde
🟦 blaues quadrat, blau viereck form/blue square/cuadrado azul
♥️ herz, kartenspiel/hearts, heart suit card emotion game/palo corazones, carta juego
♾️ unendlichkeit, ewig grenzenlos unendlich/infinity, forever unbounded universal/infinito, ilimitado siempre universal
☮️ friedenszeichen, friedensbewegung friedenssymbol/peace symbol, healing peaceful/símbolo paz
☯️ yin yang, daoismus religion/yin yang, difficult lives religion tao taoist total yinyang/yin yang, religión taoísmo
⚛️ atomzeichen, atheist atom/atom symbol, atheist/símbolo átomo
♿ symbol rollstuhl, barrierefrei behindertengerecht/wheelchair, symbol access handicap/símbolo silla ruedas, acceso señal
⭐ weißer mittelgroßer stern, astronomie gelber himmel/star, astronomy medium stars white/estrella, estelar`,
};
