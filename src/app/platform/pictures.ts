import { brand } from '@env/brand';

const images = 'assets/images/';

/**
 * The address of a picture as the build serves it. Records and screens name pictures in two ways,
 * as a file ("~/assets/images/unknown.png") and as a resource ("res://ic_menu_white", or the name
 * alone); all of them are drawn as SVG. A name of neither kind gives a neutral picture.
 */
export function pictureUrl(path: string | null | undefined): string {
  const file = /^(?:~?\/)?assets\/images\/([\w/-]+)\.png$/.exec(path ?? '')?.[1];
  // The settings editors name a flag by its language alone.
  if (file)
    return `${images}${/^[a-z]{3}$/.test(file) ? 'countries/flags/square/' : ''}${file}.svg`;

  const resource = /^(?:res:\/\/)?(\w+)$/.exec(path ?? '')?.[1];
  if (resource?.startsWith('logo_branding'))
    return `${images}brands/${resource.replace('logo_branding', brand.context)}.svg`;
  return resource ? `${images}icons/${resource}.svg` : `${images}unknown.svg`;
}

const held = new Map<string, HTMLImageElement>();

/** A browser shows a picture that it holds at once, and without asking for it again. */
export function holdPictures(paths: Iterable<string>): void {
  for (const url of new Set([...paths].map(pictureUrl))) {
    if (held.has(url)) continue;
    const image = new Image();
    image.src = url;
    held.set(url, image);
  }
}
