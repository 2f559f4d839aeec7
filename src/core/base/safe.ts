import { text } from './read';

/** A colour that may stand in a style. Anything else could add declarations of its own. */
export function colour(value: unknown, fallback = ''): string {
  return typeof value === 'string' && /^#[\da-f]{3,8}$/i.test(value) ? value : fallback;
}

/** The same for a background, which may also be a gradient of plain colours. */
export function background(value: unknown, fallback = ''): string {
  return typeof value === 'string' && /^linear-gradient\([\w #%.,-]+\)$/.test(value)
    ? value
    : colour(value, fallback);
}

/** An address of the web that a link may open; "" for any other, such as one that runs a script. */
export function webAddress(value: unknown): string {
  try {
    const address = new URL(text(value));
    return /^https?:$/.test(address.protocol) ? address.href : '';
  } catch {
    return '';
  }
}

/**
 * The address of something on a site. What does not begin with a slash could go on with the site's own
 * name, and so lead to another one.
 */
export function inSite(site: string, path: string): string {
  return `${site}${path.startsWith('/') ? '' : '/'}${path}`;
}

/**
 * The same address, without a sign that could end the `url("…")` of a style around it. Addresses may
 * hold these signs in their escaped form.
 */
export function styleAddress(value: unknown): string {
  return text(value).replace(
    /["'()\\ \t\n\f\r]/g,
    (sign) => `%${sign.charCodeAt(0).toString(16).padStart(2, '0')}`,
  );
}
