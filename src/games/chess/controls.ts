/** What the controls of the game do, by the name in their `data-ch`. Filled when the room loads. */
type Use = (control?: HTMLElement) => void;

const uses = new Map<string, Use>();

export function addControls(table: Readonly<Record<string, Use>>): void {
  for (const [name, use] of Object.entries(table)) uses.set(name, use);
}

export function useControl(name: string, control?: HTMLElement): void {
  uses.get(name)?.(control);
}
