import { html, type Markup } from '../../core/html';
import { createLayer } from '../../shell/layer';
import { attendCards } from '../shared/cards-in-sight';
import { gameHead } from '../shared/parts';
import { drawRace, drawRecord } from './boards';
import { addControls, useControl } from './controls';
import { hist } from './history';
import { titleOf } from './screens/cards';
import { gameBody, gameSub } from './screens/game';
import { pickerBody } from './screens/picker';
import { detailBody, listBody } from './screens/records';
import { rulesBody } from './screens/rules';
import { use } from './screens/use';
import { cards, stage } from './stage';

type Drawn = readonly [title: string, sub: string, body: Markup];

const NAME = '扫雷 · 和芷歌比快';

function screen(): Drawn {
  const { race, say, view } = stage;
  if (view === 'game' && race) return [NAME, gameSub(race), gameBody(race, say, Date.now())];
  if (view === 'rules') return ['扫雷规则', '和芷歌各自独立雷图', rulesBody()];
  if (view === 'list') return ['扫雷记录', '只保存在这台设备', listBody()];
  const record = view === 'detail' && hist()[stage.detail];
  if (record) return ['扫雷对局详情', `${titleOf(record)} · ${record.d}`, detailBody(record)];
  return [NAME, '双方独立雷图 · 各自翻格 · 先完成者胜', pickerBody()];
}

export const layer = createLayer({
  id: 'mineLayer',
  label: '扫雷',
  draw() {
    const [title, sub, body] = screen();
    return html`<div class="bd-layer">
      ${gameHead({ prefix: 'mine', back: use('back'), title, sub })}
      <div class="bd-body" id="mineBody" data-key="${stage.view}">${body}</div>
      ${cards.card?.draw()}
    </div>`;
  },
  enter(left) {
    useControl('entered');
    left.addEventListener('abort', () => useControl('left'));
  },
  back: () => (cards.card ? cards.close() : useControl('back')),
  taps: { mark: 'data-mi', run: useControl },
});

/** Shows the game as it stands now. */
export function render(): void {
  layer.paint();
  if (stage.race && stage.view === 'game') drawRace(stage.race);
  const record = stage.view === 'detail' && hist()[stage.detail];
  if (record) drawRecord(record);
  attendCards(layer.element, cards.card);
}

addControls({ changed: render });
