/**
 * Computes each target pixel as a weighted mean of the source pixels that it covers. `Side` works
 * out once per column and once per row which source pixels these are and how far off they lie; the
 * loops then only add the two squares to get the distance in the plane. Colour and opacity are
 * summed with separate weights.
 */
interface Pixels {
  data: Uint8ClampedArray;
  width: number;
  height: number;
}

/** The source pixels that count for each place along one side, and the squares of their distances from it. */
class Side {
  readonly first: Int32Array;
  readonly end: Int32Array;
  readonly distances: Float64Array;
  readonly most: number;

  constructor(source: number, target: number) {
    const ratio = source / target;
    const radius = Math.ceil(ratio / 2);
    this.first = new Int32Array(target);
    this.end = new Int32Array(target);
    // One more than the rounded ratio, as a span may begin and end within a pixel: from 12 to 5
    // the ratio is 2.4, and place 2 covers 4.8 to 7.2, which touches the four pixels 4 to 7.
    this.most = Math.ceil(ratio) + 1;
    this.distances = new Float64Array(target * this.most);
    for (let place = 0; place < target; place++) {
      const first = Math.floor(place * ratio);
      const end = Math.min(source, Math.ceil((place + 1) * ratio));
      this.first[place] = first;
      this.end[place] = end;
      for (let at = first; at < end; at++) {
        // Measured between centres, in units of the radius. From 4 to 2 pixels, place 0 has its
        // centre at 1, pixels 0 and 1 have theirs at 0.5 and 1.5, and both get 0.25.
        this.distances[place * this.most + at - first] = (((place + 0.5) * ratio - (at + 0.5)) / radius) ** 2;
      }
    }
  }
}

/** Scales pixels with a Hermite filter, which keeps edges sharp. */
export function resample(source: Pixels, width: number, height: number): Uint8ClampedArray<ArrayBuffer> {
  const { data } = source;
  const result = new Uint8ClampedArray(width * height * 4);
  const columns = new Side(source.width, width);
  const rows = new Side(source.height, height);
  for (let y = 0; y < height; y++) {
    const top = rows.first[y]!;
    const bottom = rows.end[y]!;
    for (let x = 0; x < width; x++) {
      let red = 0;
      let green = 0;
      let blue = 0;
      let alpha = 0;
      let colorWeights = 0;
      let alphaWeights = 0;
      const left = columns.first[x]!;
      const right = columns.end[x]!;
      for (let row = top; row < bottom; row++) {
        const down = rows.distances[y * rows.most + row - top]!;
        for (let column = left; column < right; column++) {
          const square = down + columns.distances[x * columns.most + column - left]!;
          // The weight falls from 1 at the centre to 0 at distance 1; beyond that the formula
          // would rise again.
          if (square >= 1) continue;
          let weight = 1 - square * (3 - 2 * Math.sqrt(square));
          const at = 4 * (row * source.width + column);
          const opacity = data[at + 3]!;
          alpha += weight * opacity;
          alphaWeights += weight;
          // Comes after the opacity was summed with the full weight: only the colour of
          // see-through pixels shall count less, so that the hidden colour of clear ones doesn't
          // tint an edge.
          if (opacity < 255) weight *= opacity / 250;
          red += weight * data[at]!;
          green += weight * data[at + 1]!;
          blue += weight * data[at + 2]!;
          colorWeights += weight;
        }
      }
      const to = 4 * (y * width + x);
      // Where all pixels that count are fully transparent no colour weight is left, and the colour
      // stays 0.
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
