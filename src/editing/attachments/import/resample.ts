export interface Pixels {
  data: Uint8ClampedArray;
  width: number;
  height: number;
}

/** Scales pixels with a Hermite filter, which keeps edges sharp. */
export function resample(source: Pixels, width: number, height: number): Uint8ClampedArray<ArrayBuffer> {
  const { data } = source;
  const result = new Uint8ClampedArray(width * height * 4);
  const ratioX = source.width / width;
  const ratioY = source.height / height;
  const radiusX = Math.ceil(ratioX / 2);
  const radiusY = Math.ceil(ratioY / 2);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      let [red, green, blue, alpha, colorWeights, alphaWeights] = [0, 0, 0, 0, 0, 0];
      for (let row = Math.floor(y * ratioY); row < (y + 1) * ratioY && row < source.height; row++) {
        const dy = Math.abs((y + 0.5) * ratioY - (row + 0.5)) / radiusY;
        for (let column = Math.floor(x * ratioX); column < (x + 1) * ratioX; column++) {
          if (column >= source.width) break;
          const dx = Math.abs((x + 0.5) * ratioX - (column + 0.5)) / radiusX;
          const distance = Math.sqrt(dx * dx + dy * dy);
          if (distance >= 1) continue;
          let weight = 2 * distance ** 3 - 3 * distance ** 2 + 1;
          const at = 4 * (row * source.width + column);
          const opacity = data[at + 3]!;
          alpha += weight * opacity;
          alphaWeights += weight;
          if (opacity < 255) weight *= opacity / 250;
          red += weight * data[at]!;
          green += weight * data[at + 1]!;
          blue += weight * data[at + 2]!;
          colorWeights += weight;
        }
      }
      const to = 4 * (y * width + x);
      if (colorWeights > 0) {
        result[to] = red / colorWeights;
        result[to + 1] = green / colorWeights;
        result[to + 2] = blue / colorWeights;
      }
      if (alphaWeights > 0) result[to + 3] = alpha / alphaWeights;
    }
  }
  return result;
}
