import type { Demo } from '../../../core/demo';
import { text } from '../../../core/read';
import { Store } from '../../../core/store';
import { listedAchievements } from '../achievements/pool';

/** The demonstration has what comes with the registration and with achievements. */
export const answer: Demo['answer'] = ({ method, path, body }) => {
  if (method === 'POST') return { equipped: text(body.id) };
  const { me } = Store.get();
  if (path.startsWith('/api/frames')) {
    const worn = typeof me.frame === 'string' ? me.frame : me.frame?.id;
    return { owned: ['default'], equipped: worn };
  }
  const worn = typeof me.title === 'string' ? me.title : me.title?.key;
  return {
    owned: listedAchievements().flatMap(({ got, key }) => (got ? key : [])),
    equipped: worn,
  };
};
