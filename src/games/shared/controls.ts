import { attr, html, type Markup } from '../../core/html';

/** What a control of a game does; `control` is missing on calls from code. */
export type Use = (control?: HTMLElement) => void;

/**
 * The controls of one game, by the name in the attribute that marks them. Its modules add their own when
 * they load.
 */
export function controlTable(mark: `data-${string}`) {
  const uses = new Map<string, Use>();
  const use = (name: string): Markup => attr(mark, name);
  return {
    mark,
    addControls(table: Readonly<Record<string, Use>>): void {
      for (const [name, run] of Object.entries(table)) uses.set(name, run);
    },
    useControl(name: string, control?: HTMLElement): void {
      uses.get(name)?.(control);
    },
    /** Makes an element a control. */
    use,
    /** One that needs to know which: `data-d` names a level, `data-i` the number of a record. */
    useWith: (name: string, key: string, value: string | number): Markup =>
      html`${use(name)}${attr(`data-${key}`, value)}`,
  };
}
