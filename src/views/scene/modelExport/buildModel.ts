import { Group, type Mesh, MeshPhongMaterial, type Object3D } from 'three';
import { GLTFExporter } from 'three/examples/jsm/exporters/GLTFExporter.js';
import { display } from '../../../diagram';
import type { Workspace } from '../../../workspace';
import { disposeObjects3D } from '../labels/labelObjects';
import { LabelPictures } from '../labels/labelPictures';
import { buildScene3D } from '../objects/buildScene';
import { makeBodyMaterial } from '../objects/sharedParts';

/** Nobody draws labels once more there when they are seen from close by. */
const labelScale = 4;

/** Makes a model of what is shown, in binary glTF with all pictures in it; `resolution` is 1 on the screen. */
export async function buildModel({ diagram, views }: Workspace, resolution: number): Promise<Blob> {
  const apart = await views.switching.runAs(display.scene, () => diagram.makeDiagram3D());
  const group = new Group();
  try {
    const build = {
      diagram: apart,
      labels: new LabelPictures(diagram.drawing.cards, labelScale),
      // A model has no viewer to turn to.
      orientation: { planes: true, radial: diagram.view.textOrientation3D === 2 },
      resolution,
      onChange: () => {},
      isWanted: () => true,
    };
    await views.switching.runAs(display.scene, () => buildScene3D(group, build));
    group.traverse(useStandardMaterial);
    const bytes = await new GLTFExporter().parseAsync(group, { binary: true });
    return new Blob([bytes as ArrayBuffer], { type: 'model/gltf-binary' });
  } finally {
    disposeObjects3D([group]);
  }
}

/** Models know no other kind that takes light. */
function useStandardMaterial(object: Object3D): void {
  const mesh = object as Mesh;
  const { material } = mesh;
  if (!(material instanceof MeshPhongMaterial)) return;
  const standard = makeBodyMaterial();
  standard.color.copy(material.color);
  mesh.material = standard;
  material.dispose();
}
