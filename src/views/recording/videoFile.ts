export interface VideoFormat {
  width: number;
  height: number;
  /** Else an animated GIF. */
  webm: boolean;
}

/** Writes a video while it is being made. */
export interface VideoFile {
  /** For formats with few colours: a picture, as large as the video, with those of all its frames. Comes first. */
  learnColors?(sample: HTMLCanvasElement): void;
  /** Takes the picture as it is now; resolves when there is room for the next one. */
  add(picture: HTMLCanvasElement, milliseconds: number): Promise<void>;
  /** The complete file. */
  finish(): Promise<Blob>;
  /** Lets go of everything, also when it is finished. */
  close(): void;
}

/** From frame to frame: 25 in a second. */
export const frameTime = 40;
