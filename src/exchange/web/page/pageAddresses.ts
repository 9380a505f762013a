/** Where pages keep the addresses of pictures that they load only when they come into sight. */
const lateSources = ['data-src', 'data-original', 'data-lazy-src'];
const otherAddresses = ['src', 'href', 'poster', 'cite', 'background'];
const inStyles = /url\(\s*(["']?)(.*?)\1\s*\)/gi;

const isData = (address: string): boolean => /^data:/i.test(address);

export function resolve(address: string, base: string): string {
  try {
    return new URL(address.trim(), base).href;
  } catch {
    return '';
  }
}

function pictureAddress(image: Element): string {
  const late = lateSources.map((name) => image.getAttribute(name)).find(Boolean);
  const ofSet = /^\s*(\S+)/.exec(
    image.getAttribute('srcset') ?? image.getAttribute('data-srcset') ?? '',
  )?.[1];
  return late ?? (image.getAttribute('src') || ofSet || '');
}

/** The pictures of a page by their addresses; each takes the data of its file, or "" when there is none. */
export type PagePictures = Map<string, ((data: string) => void)[]>;

/**
 * Makes all addresses of a cleaned page whole, so that nothing in it depends on where it stands, and collects its
 * pictures.
 */
export function takePageAddresses(body: Element, base: string): PagePictures {
  const pictures: PagePictures = new Map();
  const collect = (address: string, put: (data: string) => void) =>
    pictures.set(address, [...(pictures.get(address) ?? []), put]);

  for (const source of body.querySelectorAll('picture > source')) source.remove();
  const addresses = new Map<Element | null, string>();
  for (const image of body.querySelectorAll('img')) {
    const address = pictureAddress(image);
    for (const name of [...lateSources, 'src', 'srcset', 'data-srcset', 'sizes', 'loading']) {
      image.removeAttribute(name);
    }
    const isRepeated = addresses.get(image.previousElementSibling) === address;
    if (isRepeated || !address) image.remove();
    else if (isData(address)) image.setAttribute('src', address);
    else {
      addresses.set(image, address);
      collect(resolve(address, base), (data) => (data ? image.setAttribute('src', data) : image.remove()));
    }
  }

  for (const element of body.querySelectorAll<HTMLElement>('[style*="url("]')) {
    for (const [found, , address] of (element.getAttribute('style') ?? '').matchAll(inStyles)) {
      if (!address || isData(address)) continue;
      collect(resolve(address, base), (data) => {
        const style = element.getAttribute('style') ?? '';
        element.setAttribute('style', style.replace(found, data ? `url(${data})` : 'none'));
      });
    }
  }
  for (const name of otherAddresses) {
    for (const element of body.querySelectorAll(`[${name}]:not(img)`)) {
      const address = element.getAttribute(name)!;
      if (!isData(address)) element.setAttribute(name, resolve(address, base));
    }
  }
  for (const link of body.querySelectorAll('a[href]')) link.setAttribute('target', '_blank');
  for (const form of body.querySelectorAll('[action]')) form.removeAttribute('action');
  return pictures;
}
