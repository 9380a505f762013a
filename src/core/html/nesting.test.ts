import { expect, test } from 'vitest';
import { growth } from '../../../host/testing/growth';
import { limitNesting } from './nesting';

const many = (part: string) => part.repeat(5000);
const startTags = (html: string) => html.match(/<[a-z]/g)?.length ?? 0;

test.each(['<div>', '<p><div>', '<li><section>', '<div><object></div>', '<ul><li>', '<a><b>'])(
  'limits how deep %s lies in itself, and keeps its text',
  (part) => {
    const html = limitNesting(many(`${part}x`));
    expect(html.replace(/<[^>]*>/g, '')).toBe(many('x'));
    expect(startTags(html)).toBeLessThan(5501);
  },
);

test.each([
  [
    'paragraphs, entries and cells that are left open',
    '<p>a<li>b<br><img src=x><tr><td>c<td>d<dt>e<dd>f<h2>g',
  ],
  ['unfinished formats in them', '<tr><td><font size=2><b>a<td><font size=2>b'],
  ['drawings', '<svg><path d="M0 0"/><g><path d="M1 1"/></g></svg>'],
  ['texts that only look like tags', `<script>"<div>"</script><!-- <div> --><img alt='<div>'>a < b`],
])('leaves %s alone', (_, part) => {
  const html = `<table>${many(part)}</table>`;
  expect(limitNesting(html)).toBe(html);
});

test.each(['<', '<!--', '<div ', '<div a="', '<div>', '<li><dd>', '</div>', '<script>', '<table></div>'])(
  'takes time in line with the length of a page full of %s',
  async (part) => {
    expect(await growth(limitNesting, (times) => part.repeat(times), 16_000)).toBeLessThan(2.5);
  },
);
