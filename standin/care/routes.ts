import { type App, DONE, signedIn } from '../http';
import type { World } from '../world';
import { letterRoutes } from './letters';
import { moodRoutes } from './moods';
import { whisperRoutes } from './whispers';

/** The wellbeing zone: moods, the treehole, letters of strangers. It refuses with short codes. */
export function careRoutes(app: App, world: World): void {
  const { courseOf, todayOf } = moodRoutes(app, world);
  const { treeholeFor } = whisperRoutes(app, world);
  letterRoutes(app, world);

  app.get('/api/mental/home', (c) => {
    const me = signedIn(c);
    return c.json({
      ...DONE,
      quote: { text: '今天的云走得很慢，你也可以。', from: '同好来信' },
      mood: { today: todayOf(me), ...courseOf(me) },
      treehole: treeholeFor(me),
    });
  });
}
