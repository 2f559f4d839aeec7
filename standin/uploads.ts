import { randomBytes } from 'node:crypto';
import { number, text } from '../src/core/base/read';
import { type App, DONE, input, refuse, signedIn } from './http';
import { keepFile } from './media';
import type { World } from './world';

interface Task {
  uid: string;
  parts: (Uint8Array | undefined)[];
  /** Set once the parts are joined: a phone that missed the reply asks again. */
  url?: string;
}

/** Files arrive whole, or in parts that may come in any order and more than once. */
export function uploadRoutes(app: App, world: World): void {
  const tasks = new Map<string, Task>();
  // By the words 会话已过期, and 分片 with 未上传, the app learns that parts are lost. It then sends the film whole.
  const taskOf = (uid: string, id: unknown) => {
    const task = tasks.get(text(id));
    return task?.uid === uid ? task : refuse(400, '上传会话已过期，请重新上传');
  };

  app.post('/api/media/upload', async (c) => {
    signedIn(c);
    const bytes = new Uint8Array(await c.req.arrayBuffer());
    if (!bytes.length) refuse(400, '文件是空的，请重新选择');
    return c.json({ ...DONE, url: keepFile(world, bytes) });
  });

  app.post('/api/media/upload/init', async (c) => {
    const me = signedIn(c);
    const { size } = await input(c);
    const count = Math.ceil(number(size) / world.partSize);
    if (!count) refuse(400, '文件是空的，请重新选择');
    const uploadId = randomBytes(12).toString('hex');
    tasks.set(uploadId, { uid: me.uid, parts: Array(count).fill(undefined) });
    return c.json({ ...DONE, uploadId, parts: count, partSize: world.partSize });
  });

  app.post('/api/media/upload/part', async (c) => {
    const task = taskOf(signedIn(c).uid, c.req.query('uploadId'));
    const index = Number(c.req.query('index'));
    if (!(index in task.parts)) refuse(400, '分片序号不正确');
    task.parts[index] = new Uint8Array(await c.req.arrayBuffer());
    return c.json(DONE);
  });

  app.post('/api/media/upload/complete', async (c) => {
    const { uploadId } = await input(c);
    const task = taskOf(signedIn(c).uid, uploadId);
    if (!task.url) {
      const whole = task.parts.map((part) => part ?? refuse(400, '还有分片未上传，请重试'));
      task.url = keepFile(world, Buffer.concat(whole));
      task.parts = [];
    }
    return c.json({ ...DONE, url: task.url });
  });

  app.post('/api/media/upload/cancel', async (c) => {
    signedIn(c);
    tasks.delete(text((await input(c)).uploadId));
    return c.json(DONE);
  });
}
