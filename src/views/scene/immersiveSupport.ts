/** Whether this browser has glasses for it. */
export async function offersImmersiveView(): Promise<boolean> {
  try {
    return (await navigator.xr?.isSessionSupported('immersive-vr')) ?? false;
  } catch {
    return false;
  }
}
