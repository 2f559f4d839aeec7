/** Opens the phone's own file chooser; null when the member takes none. Only a tap may call it. */
export function chooseFile(accept: string): Promise<File | null> {
  const chooser = document.createElement('input');
  chooser.type = 'file';
  chooser.accept = accept;
  chooser.hidden = true;
  // Some web views forget a chooser that is not on the page.
  document.body.append(chooser);
  return new Promise((resolve) => {
    const settle = (): void => {
      chooser.remove();
      resolve(chooser.files?.[0] ?? null);
    };
    chooser.addEventListener('change', settle);
    chooser.addEventListener('cancel', settle);
    chooser.click();
  });
}
