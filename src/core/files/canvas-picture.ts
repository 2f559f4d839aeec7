/** What was drawn, as a file. The work is done beside the page's thread. */
export async function canvasFile(
  canvas: HTMLCanvasElement,
  type: 'image/png' | 'image/jpeg',
  quality?: number,
): Promise<Blob> {
  const file = await new Promise<Blob | null>((done) => canvas.toBlob(done, type, quality));
  if (!file) throw new Error('canvas-picture: nothing to encode');
  return file;
}

/** The drawn picture as a data address. */
export async function canvasPicture(...drawn: Parameters<typeof canvasFile>): Promise<string> {
  return dataUrl(await canvasFile(...drawn));
}

export function dataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}
