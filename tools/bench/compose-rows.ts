import type { Desk } from './desk';
import type { Inside, Job } from './phone';
import { costOfSamePage, type Row, ratio } from './rows';

export function composeRows(desk: Desk): Row[] {
  const { app, bare } = desk;
  return [
    {
      job: 'pick three photos of 12 MP, against making one of them smaller',
      unit: '×',
      most: 3,
      async measure() {
        await Promise.all([app.run(takePhoto), bare.run(takePhoto)]);
        await app.run(openComposer);
        return ratio(app.cost(pickThree), () => bare.cost(shrinkOne));
      },
    },
    {
      job: '… write 40 signs beside them',
      unit: '×',
      most: 2,
      async measure() {
        return ratio(app.cost(type), async () => {
          await costOfSamePage(desk);
          return bare.cost(type);
        });
      },
    },
  ];
}

const type = ({ document }: Inside): void => {
  const field = document.querySelector<HTMLElement>('#composeText');
  field?.focus();
  for (let i = 0; i < 40; i++) document.execCommand('insertText', false, '潮');
};

/** The phone's files hold nothing but this photo, and whatever opens them takes it at once. */
const takePhoto: Job<void, Promise<void>> = async ({ document }) => {
  const choosers = HTMLInputElement.prototype;
  if (Object.hasOwn(choosers, 'click')) return;
  const canvas = new OffscreenCanvas(4000, 3000);
  const context = canvas.getContext('2d');
  for (let i = 0; context && i < 20_000; i++) {
    context.fillStyle = `hsl(${i % 360} 60% ${i % 90}%)`;
    context.fillRect((i * 977) % 4000, (i * 613) % 3000, 60, 40);
  }
  const files = new DataTransfer();
  const photo = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.92 });
  files.items.add(new File([photo], 'photo.jpg', { type: 'image/jpeg' }));
  choosers.click = function take() {
    this.files = files.files;
    setTimeout(() => this.dispatchEvent(new Event('change')));
  };
  document.title = 'bench';
};

const openComposer = async ({ G, document }: Inside): Promise<void> => {
  G.app.switchTab('compose');
  while (!document.querySelector('#composeText')) await new Promise((go) => setTimeout(go, 5));
  G.ui.compose.media = [];
  G.app.render();
};

const pickThree = async ({ G }: Inside): Promise<void> => {
  for (let i = 1; i <= 3; i++) {
    G.handleAction('add-media', null);
    while (G.ui.compose.media.length < i) await new Promise((go) => setTimeout(go, 5));
  }
};

const shrinkOne = async ({ document }: Inside): Promise<void> => {
  const chooser = document.createElement('input');
  chooser.type = 'file';
  chooser.click();
  const picture = await createImageBitmap(chooser.files?.[0] ?? new Blob());
  const canvas = document.createElement('canvas');
  canvas.width = 1600;
  canvas.height = 1200;
  canvas.getContext('2d')?.drawImage(picture, 0, 0, 1600, 1200);
  canvas.toDataURL('image/jpeg', 0.86);
};
