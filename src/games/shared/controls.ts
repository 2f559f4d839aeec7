/** What a control of a game does; `control` is missing on calls from code. */
export type Use = (control?: HTMLElement) => void;

/** The controls of one game by the name in their attribute. Its modules add their own when they load. */
export function controlTable() {
  const uses = new Map<string, Use>();
  return {
    addControls(table: Readonly<Record<string, Use>>): void {
      for (const [name, use] of Object.entries(table)) uses.set(name, use);
    },
    useControl(name: string, control?: HTMLElement): void {
      uses.get(name)?.(control);
    },
  };
}
