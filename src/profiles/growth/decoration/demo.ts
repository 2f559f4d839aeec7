import type { Fields } from '../../../core/base/read';
import { Store } from '../../../core/document/store';
import { listedAchievements } from '../achievements/pool';
import type { Kind } from './catalogue';

/** The demonstration has what comes with the registration and with achievements. */
export function demoWardrobe(kind: Kind): Fields {
  const { frame, title } = Store.get().me;
  if (kind === 'frame') {
    return { owned: ['default'], equipped: typeof frame === 'string' ? frame : frame?.id };
  }
  return {
    owned: listedAchievements().flatMap(({ got, key }) => (got ? key : [])),
    equipped: typeof title === 'string' ? title : title?.key,
  };
}
