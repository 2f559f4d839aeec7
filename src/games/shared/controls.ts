import { attr, html, type Markup } from '../../core/markup/html';

/** What a control of a game does; `control` is missing when the phone's back key stands for it. */
export type Use = (control?: HTMLElement) => void;

/** What each control does, by its name in the attribute that marks it. */
export type Controls = Readonly<Record<string, Use>>;

/**
 * How a game's markup names its controls. `Name` is one of the table in `actions.ts`: a control that does
 * nothing does not compile.
 */
export function controlMarks<Name extends string>(mark: `data-${string}`) {
  const use = (name: Name): Markup => attr(mark, name);
  return {
    mark,
    /** Makes an element a control. */
    use,
    /** One that needs to know which: `data-d` names a level, `data-i` the number of a record. */
    useWith: (name: Name, key: string, value: string | number): Markup =>
      html`${use(name)}${attr(`data-${key}`, value)}`,
  };
}
