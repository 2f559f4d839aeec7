import { gameLayer, type Screen } from '../shared/game-layer';
import { drawRace, drawRecord } from './boards';
import { mark } from './controls';
import { hist } from './history';
import { titleOf } from './screens/cards';
import { gameBody, gameSub } from './screens/game';
import { pickerBody } from './screens/picker';
import { detailBody, listBody } from './screens/records';
import { rulesBody } from './screens/rules';
import { cards, isRacing, stage } from './stage';

const title = '扫雷 · 和芷歌比快';

/** The finished game that is looked at. */
const shownRecord = () => (stage.view === 'detail' ? hist()[stage.detail] : undefined);

function screen(): Screen {
  const { race, say, view } = stage;
  if (race) return { title, sub: gameSub(race), body: gameBody(race, say, Date.now()) };
  if (view === 'rules') {
    return { title: '扫雷规则', sub: '和芷歌各自独立雷图', body: rulesBody() };
  }
  if (view === 'list') return { title: '扫雷记录', sub: '只保存在这台设备', body: listBody() };
  const record = shownRecord();
  if (record) {
    const sub = `${titleOf(record)} · ${record.d}`;
    return { title: '扫雷对局详情', sub, body: detailBody(record) };
  }
  return { title, sub: '双方独立雷图 · 各自翻格 · 先完成者胜', body: pickerBody() };
}

export const { layer, render, addManners } = gameLayer({
  prefix: 'mine',
  label: '扫雷',
  mark,
  cards,
  view: () => stage.view,
  screen,
  isPlaying: isRacing,
  drawBoards() {
    if (stage.race) drawRace(stage.race);
    const record = shownRecord();
    if (record) drawRecord(record);
  },
});
