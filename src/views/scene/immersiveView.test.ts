import { EventDispatcher, Group, type WebGLRenderer } from 'three';
import { afterEach, expect, it, vi } from 'vitest';
import { type ImmersiveScene, ImmersiveView } from './immersiveView';

afterEach(() => vi.unstubAllGlobals());

/** Glasses as the browser tells of them, and the frames that they ask for. */
function wearGlasses(isSupported: boolean) {
  const session = Object.assign(new EventTarget(), {
    end: async () => void session.dispatchEvent(new Event('end')),
  });
  const requestSession = vi.fn(async () => session);
  vi.stubGlobal('navigator', { xr: { isSessionSupported: async () => isSupported, requestSession } });
  const controllers = [new EventDispatcher<{ selectstart: object }>(), new EventDispatcher()];
  let frame: ((now: number) => void) | null = null;
  const renderer = {
    xr: { enabled: false, getController: (index: number) => controllers[index], setSession: async () => {} },
    setAnimationLoop: (loop: typeof frame) => {
      frame = loop;
    },
  } as unknown as WebGLRenderer;
  const group = new Group();
  const ways = { distance: 300, turnsAllWays: true, startsPaused: false };
  const scene: ImmersiveScene = { renderer, group, ...ways, draw: vi.fn(), onEnd: vi.fn() };
  const seeFrames = (...times: number[]) => {
    for (const time of times) frame?.(time);
  };
  return { scene, group, controllers, requestSession, seeFrames };
}

it('turns the scene before the viewer, holds it on a press, and puts it back in the end', async () => {
  const { scene, group, controllers, seeFrames } = wearGlasses(true);
  const view = new ImmersiveView();
  await view.toggleImmersiveVR(scene);
  expect([view.isOn, group.position.z]).toEqual([true, -300]);
  seeFrames(0, 7500);
  expect(group.rotation.y).toBeCloseTo(Math.PI / 2);
  controllers[0].dispatchEvent({ type: 'selectstart' } as never);
  seeFrames(9000);
  expect(group.rotation.y).toBeCloseTo(Math.PI / 2);
  await view.toggleImmersiveVR(scene);
  expect([view.isOn, group.position.z, group.rotation.y]).toEqual([false, 0, 0]);
  expect(scene.onEnd).toHaveBeenCalledOnce();
});

it('asks for no session without glasses', async () => {
  const { scene, requestSession } = wearGlasses(false);
  await new ImmersiveView().toggleImmersiveVR(scene);
  expect(requestSession).not.toHaveBeenCalled();
});
