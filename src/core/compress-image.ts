/**
 * Makes a JPEG data address of a picked picture, small enough to store and upload; null when the file
 * is no picture. Full quality is for members who ask for the original.
 */
export function compressImage(
  file: Blob,
  done: (dataUrl: string | null) => void,
  fullQuality = false,
): void {
  compress(file, fullQuality ? 2560 : 1600, fullQuality ? 0.95 : 0.86).then(done, () => done(null));
}

async function compress(file: Blob, longest: number, quality: number): Promise<string> {
  const address = URL.createObjectURL(file);
  try {
    const picture = new Image();
    picture.src = address;
    await picture.decode();
    const { naturalWidth: width, naturalHeight: height } = picture;
    const scale = Math.min(1, longest / width, longest / height);
    const canvas = document.createElement('canvas');
    canvas.width = Math.max(1, Math.round(width * scale));
    canvas.height = Math.max(1, Math.round(height * scale));
    canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
    return await dataUrl(await encode(canvas, quality));
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** Works beside the page's thread, so that taps are answered meanwhile. */
function encode(canvas: HTMLCanvasElement, quality: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    canvas.toBlob(
      (jpeg) => (jpeg ? resolve(jpeg) : reject(new Error('compress-image: nothing to encode'))),
      'image/jpeg',
      quality,
    );
  });
}

function dataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}
