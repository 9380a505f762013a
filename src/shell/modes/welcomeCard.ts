/*
 * Builds the welcome card as one block of HTML, puts it on the diagram's surface and then connects
 * its buttons. The tours on offer are added as buttons of their own, except for the introduction,
 * which has a larger button above them. Both kinds start through startTour, which looks the tour
 * up by its id at the moment of the click.
 */
import { listen, translate } from '../../core';
import { iconSvg, ToolbarIcon } from '../../widgets';
import type { Workspace } from '../../workspace';
import './welcomeCard.css';

/** Builds the card that greets whoever opens an empty knowledge base; it starts hidden. */
export function buildWelcomeCard(grix: Workspace): void {
  const card = document.createElement('div');
  // onEnter in the keyboard shortcuts finds the card by this class and starts the first item while
  // it is visible, so the name must stay the same in both places.
  card.className = 'tvl_emptystate_container';
  card.style.display = 'none';
  card.innerHTML = `
    <button type="button" class="tvl_welcome_close"></button>
    <header class="tvl_welcome_header">
      <div class="tvl_welcome_badge"><img class="tvl_welcome_logo" src="images/tvl-icon.png" alt="Logo">Tavrel</div>
      <h2 class="tvl_welcome_title">${translate('welcome_title')}</h2>
      <p class="tvl_welcome_subtitle">${translate('welcome_subtitle')}</p>
    </header>
    <div class="tvl_welcome_primary_actions">
      <button type="button" class="tvl_newfirstitembtn">
        <span class="tvl_btn_icon tvl_btn_icon_plus">${iconSvg(65)}</span>
        <span class="tvl_btn_text">${translate('create_new_item')}</span>
        <span class="tvl_btn_hint">[Enter]</span>
      </button>
      <button type="button" class="tvl_startintrobtn">
        <span class="tvl_btn_icon">${iconSvg(202)}</span>
        <span class="tvl_btn_col">
          <span class="tvl_btn_text">${translate('start_introduction')}</span>
          <span class="tvl_btn_desc">${translate('welcome_intro_desc')}</span>
        </span>
      </button>
    </div>
    <section class="tvl_welcome_tours_section">
      <h3 class="tvl_welcome_section_title">${translate('welcome_tours_heading')}</h3>
      <div class="tvl_welcome_tours_grid"></div>
    </section>
    <footer class="tvl_welcome_footer">
      <button type="button" class="tvl_welcome_link">
        <span class="tvl_welcome_link_icon">${iconSvg(426)}</span>${translate('shortcuts')}
      </button>
    </footer>`;
  grix.diagram.surface.append(card);

  const close = card.querySelector<HTMLElement>('.tvl_welcome_close')!;
  // The button holds only an icon, so its text goes into the title for the pointer and into
  // ariaLabel for screen readers.
  close.title = close.ariaLabel = translate('welcome_close');
  const icon = document.createElement('span');
  close.append(icon);
  new ToolbarIcon(icon, { index: 81, hilightindex: 80, width: 19, height: 19, border: false, hover: close });

  const { editing, shell, views } = grix;
  const startTour = (id: string) => {
    // Does nothing while a cover blocks everything, or if no tour has this id.
    if (!shell.covers.blocks('everything')) void shell.offers.tours.find((tour) => tour.id === id)?.start();
  };
  addTours(grix, card.querySelector('.tvl_welcome_tours_grid')!, startTour);

  // The diagram beneath does not notice what happens here.
  listen(card, 'mousedown touchstart pointerdown', (event) => event.stopPropagation());
  // What run returns, possibly a promise, is dropped, so the handler can return false at once.
  const press = (selector: string, run: () => unknown) =>
    listen(card.querySelector(selector), 'click.gxEvents', () => {
      void run();
      return false;
    });
  press('.tvl_welcome_close', () => editing.emptyState.collapse());
  press('.tvl_newfirstitembtn', () => editing.emptyState.startFirstItem());
  // Decided at the click and not when the card is built, because a whiteboard may have been opened
  // since. Zero counts as an open whiteboard, too.
  press('.tvl_startintrobtn', () => startTour(views.whiteboards.open >= 0 ? 'whiteboard' : 'intro'));
  press('.tvl_welcome_link', () => shell.help.showShortcuts());
}

function addTours({ shell }: Workspace, grid: HTMLElement, start: (id: string) => void): void {
  for (const { id, title: text, icons } of shell.offers.tours) {
    // The introduction already has its button in the card's markup.
    if (id === 'intro') continue;
    const card = document.createElement('button');
    card.type = 'button';
    card.className = 'tvl_welcome_tour_card';
    card.dataset.tourId = id;
    // Three names give three spans in the same order. The type of the array does not say so, hence
    // the assertions below.
    const [icon, title, arrow] = ['icon', 'title', 'arrow'].map((part) => {
      const element = document.createElement('span');
      element.className = `tvl_tour_card_${part}`;
      return element;
    });
    title!.textContent = translate(text);
    arrow!.innerHTML = iconSvg(82);
    card.append(icon!, title!, arrow!);
    const [index, hilightindex] = icons;
    new ToolbarIcon(icon!, { index, hilightindex, width: 20, height: 20, border: false, hover: card });
    // The id belongs to this round of the loop, so each button keeps the tour it was made for.
    listen(card, 'click.gxEvents', () => {
      start(id);
      return false;
    });
    grid.append(card);
  }
}
