/*
 * Shows a form for the size, rotation speed and format of a video, and turns the answer into a
 * promise. The fields start from the stored settings. On OK they are read, brought into their
 * ranges and stored again, and the closing of the dialog then hands the result over. Without OK
 * the promise gives undefined and the settings stay as they were.
 */
import { getSetting, setSetting, supportsWebp, translate } from '../../core';
import { Dialog } from '../../widgets';
import type { VideoFormat } from './videoFile';
import './videoDialog.css';

export interface VideoWish extends VideoFormat {
  /** Of the rotation, in percent. */
  speed: number;
}

/**
 * Setting, text key, CSS class, lowest and highest value. The order of the rows matters: read
 * takes width, height and speed by position.
 */
const fields = [
  ['recordvideowidth', 'video_width', 'tvl-video-width', 5, 2048],
  ['recordvideoheight', 'video_height', 'tvl-video-height', 5, 2048],
  ['recordrotationspeed', 'video_rotation_speed', 'tvl-video-rotation-speed', 10, 1000],
] as const;

/** Asks how the diagram is to be recorded; undefined when the user thinks better of it. */
export function askForVideo(): Promise<VideoWish | undefined> {
  const form = document.createElement('form');
  form.noValidate = true;
  const info = document.createElement('p');
  info.textContent = translate('video_recording_info');
  form.append(info);
  const inputs = fields.map(([setting, text, className, min, max]) => {
    const input = addField(form, translate(text), 'number', className);
    Object.assign(input, { min: String(min), max: String(max), value: String(getSetting(setting)) });
    return input;
  });
  const webm = supportsWebp()
    ? addField(form, translate('video_webm_format'), 'checkbox', 'tvl-video-webm-format')
    : undefined;
  if (webm) webm.checked = getSetting('webmformat');

  const read = (): VideoWish => {
    const values = fields.map(([setting, , , min, max], index) => {
      // An empty field gives NaN, which becomes 0 and then the minimum, for a width 5. 3000
      // becomes 2048, and 99.7 becomes 99.
      const value = Math.min(max, Math.max(min, Math.trunc(inputs[index].valueAsNumber || 0)));
      setSetting(setting, value);
      return value;
    });
    setSetting('webmformat', webm?.checked ?? false);
    return { width: values[0], height: values[1], speed: values[2], webm: webm?.checked ?? false };
  };
  return new Promise((resolve) => {
    let wish: VideoWish | undefined;
    const confirm = () => {
      wish = read();
    };
    new Dialog({
      id: 'tvl-record-video',
      title: translate('record_video'),
      content: form,
      width: 350,
      buttons: [{ text: translate('ok'), click: confirm }, { text: translate('cancel') }],
      // Cancel has no click handler, so wish is still undefined here; OK has to fill it before the
      // dialog closes.
      onclose: () => resolve(wish),
    });
  });
}

function addField(form: HTMLFormElement, text: string, type: string, className: string): HTMLInputElement {
  const row = document.createElement('label');
  const input = document.createElement('input');
  Object.assign(input, { type, className });
  row.append(...(type === 'checkbox' ? [input, text] : [text, input]));
  form.append(row);
  return input;
}
