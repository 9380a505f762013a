import { AmbientLight, Color, Fog, type Group, PointLight, type Scene, SRGBColorSpace } from 'three';
import type { Workspace } from '../../../workspace';
import { createGridFloor3D } from '../backgrounds/gridFloor';
import { createPanoramaSphere3D } from '../backgrounds/panorama';
import { createStarfield3D } from '../backgrounds/starfield';
import type { SceneMeasures } from '../camera/cameraPlace';
import type { Scene3D } from '../scene3D';
import { shares } from './sharedParts';

type Eyes = Pick<Scene3D, 'camera' | 'controls' | 'renderer'>;

/** Gives a scene its light, and the fog in which what is far away fades. */
export function lightScene(
  { diagram }: Workspace,
  { renderer, camera }: Eyes,
  scene: Scene,
  measures: SceneMeasures,
): void {
  const ground = diagram.drawing.background.getBackgroundColor(true);
  const color = new Color().setRGB(...shares(ground), SRGBColorSpace);
  renderer.setClearColor(color);
  // Beside a video of another shape the page shows it, too.
  renderer.domElement.style.backgroundColor = color.getStyle();
  scene.add(new AmbientLight(0xffffff, 1.6));
  // It goes along with the viewer, and reaches as far as the scene does.
  camera.clear();
  const lamp = new PointLight(0xffffff, 2.6, 0, 0);
  lamp.position.set(measures.radius, measures.radius, -0.25 * measures.radius);
  camera.add(lamp);
  if (diagram.view.depthFog > 0) scene.fog = new Fog(color);
}

/** Lets the fog begin behind what the viewer looks at. */
export function updateFog3D(scene: Scene, { fog }: SceneMeasures, { camera, controls }: Eyes): void {
  if (!(scene.fog instanceof Fog)) return;
  const distance = camera.position.distanceTo(controls.target);
  const share = Math.min(1, distance / (1.5 * fog)) ** 4;
  scene.fog.near = Math.max(0.1, distance - 0.5 * fog * share);
  scene.fog.far = distance + 1.5 * fog;
}

/** What is seen behind everything else; undefined for the plain colour. */
export async function makeBackground(
  { diagram }: Workspace,
  eyes: Eyes,
  scene: Scene,
  radius: number,
): Promise<Group | undefined> {
  const { style3D } = diagram.drawing.background;
  let ground: Group;
  if (style3D === 'starfield') ground = createStarfield3D(radius);
  else if (style3D === 'grid') ground = createGridFloor3D(radius);
  else if (style3D === 'none') return undefined;
  else {
    const root = diagram.view.drawn?.rootId ?? -1;
    const image = await diagram.backgroundPictures.loadBackgroundImage(style3D, true, root);
    if (!image) return undefined;
    // What is far away takes on the colour of what is behind it.
    if (scene.fog) blendOver(scene.fog.color, image);
    ground = createPanoramaSphere3D(radius, image, eyes.renderer, eyes.controls);
  }
  ground.traverse((part) => {
    part.renderOrder = -1;
  });
  return ground;
}

/** Turns a colour into what is seen of it, on the whole, under a picture. */
function blendOver(color: Color, image: HTMLImageElement): void {
  const side = 16;
  const context = new OffscreenCanvas(side, side).getContext('2d')!;
  context.fillStyle = `#${color.getHexString()}`;
  context.fillRect(0, 0, side, side);
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, 0, 0, side, side);
  const { data } = context.getImageData(0, 0, side, side);
  const mean = [0, 0, 0];
  for (const [index, part] of data.entries()) if (index % 4 < 3) mean[index % 4] += part / side / side / 255;
  color.setRGB(mean[0], mean[1], mean[2], SRGBColorSpace);
}
