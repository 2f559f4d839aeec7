import { API } from '../../../core/api';
import { Store } from '../../../core/document/store';
import { readAccount } from '../../../core/readers/read-account';
import type { Achievement } from '../../../core/records';
import { sameAccount } from '../../../core/server/connection';
import { toast } from '../../../shell/frame/toast';
import { choice } from '../../../shell/page/choice';
import { render } from '../../../shell/page/render';
import { ui } from '../../../shell/state/ui';
import { inTurn } from '../../in-turn';
import { listedAchievements } from './pool';

/** So many achievements stand on a profile. */
export const MOST_SHOWN = 3;

type Shown = Readonly<Record<string, boolean>>;

/** The member's own word counts before the record's. Stored data may mark more than there is room for. */
export function shownKeys(list: readonly Achievement[], chosen: Shown = {}): string[] {
  return list
    .filter(({ key, got, on }) => got && (Object.hasOwn(chosen, key) ? chosen[key] : on) !== false)
    .slice(0, MOST_SHOWN)
    .map(({ key }) => key);
}

/** The same with one more or less; the first makes room for a fourth. Only what is got has a say. */
export function withToggled(list: readonly Achievement[], chosen: Shown, key: string): Shown {
  const before = shownKeys(list, chosen);
  const others = before.filter((one) => one !== key);
  const after = others.length < before.length ? others : [...others, key].slice(-MOST_SHOWN);
  return Object.fromEntries(
    list.flatMap((one) => (one.got ? [[one.key, after.includes(one.key)]] : [])),
  );
}

/** Shows or hides one achievement on the own profile. */
export function toggleAchievement(key: string): void {
  const { me } = Store.get();
  const after = withToggled(listedAchievements(), me.achShow ?? {}, key);
  void choose(after);
  toast(after[key] ? '已对外展示' : '已隐藏该成就');
}

const choose = choice<Record<string, boolean> | undefined>({
  read: () => Store.get().me.achShow,
  show(chosen) {
    const { me } = Store.get();
    if (chosen) me.achShow = chosen;
    else delete me.achShow;
    Store.save();
    render();
  },
  // A hide must not overtake a show.
  send(chosen) {
    const turn = inTurn(ui.achSaveQueue ?? Promise.resolve(), () => tellServer(chosen));
    ui.achSaveQueue = turn;
    return turn;
  },
  otherwise: '设置失败',
});

async function tellServer(
  achShow: Shown | undefined,
): Promise<Record<string, boolean> | undefined> {
  const isMine = sameAccount();
  const reply = readAccount(await API.profile({ achShow }));
  if (isMine() && reply?.achievements) {
    Store.get().me.achievements = reply.achievements;
  }
  return reply?.achShow;
}
