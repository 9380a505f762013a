/*
 * Makes a WebM video from canvas pictures in one of two ways behind the same interface. Where the
 * browser can encode VP8 at this size, pictures go to its encoder; elsewhere each is saved as
 * WebP, and the VP8 frame inside becomes a packet. The shared base class owns the output, which
 * must get its track before it starts, start before the first add, and be finalized before its
 * buffer is read.
 */
import {
  BufferTarget,
  canEncodeVideo,
  EncodedPacket,
  EncodedVideoPacketSource,
  Output,
  Quality,
  VideoSample,
  VideoSampleSource,
  type VideoSource,
  WebMOutputFormat,
} from 'mediabunny';
import { frameTime, type VideoFile, type VideoFormat } from './videoFile';
import { keyFrameOf } from './webpPicture';

const codec = 'vp8';
const seconds = (milliseconds: number) => milliseconds / 1000;

/** A WebM video. */
export async function createWebmFile({ width, height }: VideoFormat): Promise<VideoFile> {
  // Pixel by pixel, small pictures need more: so do their texts.
  const quality = new Quality({ bitrate: 1_500_000 + 12 * width * height });
  // Browsers offer their encoder only on pages that they trust.
  const encodes =
    typeof VideoEncoder !== 'undefined' && (await canEncodeVideo(codec, { width, height, quality }));
  return encodes ? EncodedWebm.start(quality) : WebpWebm.start();
}

abstract class WebmFile<Source extends VideoSource> implements VideoFile {
  readonly #output = new Output({ format: new WebMOutputFormat(), target: new BufferTarget() });
  protected readonly source: Source;

  constructor(source: Source) {
    this.source = source;
    this.#output.addVideoTrack(source, { frameRate: 1000 / frameTime });
  }

  protected async begin(): Promise<this> {
    await this.#output.start();
    return this;
  }

  abstract add(picture: HTMLCanvasElement, milliseconds: number): Promise<void>;

  async finish(): Promise<Blob> {
    await this.#output.finalize();
    return new Blob([this.#output.target.buffer!], { type: 'video/webm' });
  }

  close(): void {
    // After finish there is nothing left to cancel; before it, the half-written output is dropped
    // without waiting.
    if (this.#output.state !== 'finalized') void this.#output.cancel();
  }
}

/** Encoded by the browser. */
class EncodedWebm extends WebmFile<VideoSampleSource> {
  static start(quality: Quality): Promise<EncodedWebm> {
    const source = new VideoSampleSource({ codec, quality });
    return new EncodedWebm(source).begin();
  }

  async add(picture: HTMLCanvasElement, milliseconds: number): Promise<void> {
    const sample = new VideoSample(picture, {
      timestamp: seconds(milliseconds),
      duration: seconds(frameTime),
    });
    try {
      await this.source.add(sample);
    } finally {
      // A sample holds picture memory until it is closed, so this happens even when add fails.
      sample.close();
    }
  }
}

/** Put together from still pictures: a WebP picture holds what a video of the same kind has for its first frame. */
class WebpWebm extends WebmFile<EncodedVideoPacketSource> {
  static start(): Promise<WebpWebm> {
    return new WebpWebm(new EncodedVideoPacketSource(codec)).begin();
  }

  async add(picture: HTMLCanvasElement, milliseconds: number): Promise<void> {
    const { width: codedWidth, height: codedHeight } = picture;
    const blob = await new Promise<Blob | null>((resolve) => picture.toBlob(resolve, 'image/webp', 0.9));
    // Without a blob the array is empty and keyFrameOf throws, as it does when the browser answers
    // with a PNG.
    const frame = keyFrameOf(new Uint8Array(await (blob ?? new Blob()).arrayBuffer()));
    // Each packet is a key frame, as no picture refers to the one before. 80 ms becomes a
    // timestamp of 0.08 s, with a duration of 0.04 s.
    const packet = new EncodedPacket(frame, 'key', seconds(milliseconds), seconds(frameTime));
    await this.source.add(packet, { decoderConfig: { codec, codedWidth, codedHeight } });
  }
}
