/** The file that the page shows. */
const modelFile = 'KnowledgeBase.glb';

/** A published viewer for such models, from a public delivery network: exactly the version that was tried. */
const viewer = {
  address: 'https://cdn.jsdelivr.net/npm/@google/model-viewer@4.4.0/dist/model-viewer.min.js',
  integrity: 'sha384-wjsPzEO+lXOf7d9csIDfAQpPt2OKuUU3m0K9qsdKIuzX4N8czSF6hdh23eAbZa3p',
};

/** A page for the user's own site that shows the exported model and makes buttons of the items' links. */
export const modelPage = `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>Knowledge Base</title>
    <script type="module" crossorigin="anonymous"
      src="${viewer.address}"
      integrity="${viewer.integrity}"></script>
    <style>
      body { margin: 0; }
      model-viewer {
        width: 100vw;
        height: 100vh;
        background: #000;
        --min-hotspot-opacity: 0.15;
      }
      .hotspot {
        position: absolute;
        transform: translate(-50%, 25%);
        padding: 2px 8px;
        border: 0;
        border-radius: 8px;
        background: #fff;
        color: #1d4ed8;
        font: 12px sans-serif;
        text-decoration: underline;
        white-space: nowrap;
        cursor: pointer;
      }
      .hotspot:hover, .hotspot:focus {
        --min-hotspot-opacity: 1;
        background: #1d4ed8;
        color: #fff;
      }
    </style>
  </head>
  <body>
    <model-viewer id="mv-diagram" src="${modelFile}" camera-controls></model-viewer>
    <script type="module">
      const viewer = document.getElementById('mv-diagram');

      // The links are in the names of the model's nodes.
      const readLink = ({ name = '' }) => {
        if (!name.startsWith('link-')) return [];
        const bytes = Uint8Array.from(atob(name.slice(5)), (character) => character.charCodeAt(0));
        const { x, y, z, url } = JSON.parse(new TextDecoder().decode(bytes));
        // People leave out how addresses begin.
        const complete = /^[^\\s:/?#]+\\.[^\\s:/?#.]{2,}([:/?#]|$)/.test(url) ? 'https://' + url : url;
        const address = URL.canParse(complete) ? new URL(complete) : undefined;
        return /^https?:$/.test(address?.protocol) ? [{ place: [x, y, z].join(' '), address }] : [];
      };

      viewer.addEventListener('load', async () => {
        const model = await (await fetch(viewer.src)).arrayBuffer();
        const length = new DataView(model).getUint32(12, true);
        const { nodes = [] } = JSON.parse(new TextDecoder().decode(new Uint8Array(model, 20, length)));
        for (const [index, { place, address }] of nodes.flatMap(readLink).entries()) {
          const button = document.createElement('button');
          button.className = 'hotspot';
          button.slot = 'hotspot-' + index;
          button.dataset.position = button.dataset.normal = place;
          button.textContent = address.hostname;
          button.addEventListener('click', () => window.open(address, '_blank', 'noopener'));
          viewer.append(button);
        }
      }, { once: true });
    </script>
  </body>
</html>
`;
