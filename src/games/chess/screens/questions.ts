import { html, type Markup } from '../../../core/markup/html';
import { askCard, askSheet } from '../../shared/parts';
import { type Control, use } from '../controls';

/** What the game asks before something cannot be undone. */
const id = 'chModalMask';
const button = (label: string, name: Control) => ({ label, control: use(name) });

export const exitQuestion = (): Markup =>
  askCard({
    id,
    title: '退出这一局？',
    text: '当前棋局不会保存为对局记录，退出后这局作废。',
    no: button('继续下', 'restart-no'),
    yes: button('退出', 'back-yes'),
  });

export const restartQuestion = (): Markup =>
  askCard({
    id,
    title: '重新开始这一局？',
    text: '当前棋盘、悔棋次数和对局进度都会清空，本局不会计入奖励。',
    no: button('取消', 'restart-no'),
    yes: button('重新开始', 'restart-yes'),
  });

export const resignQuestion = (): Markup =>
  askCard({
    id,
    title: '确定要认输吗？',
    text: '认输会立刻结束这一局，按负局记录，并计入今天的对局奖励。不需要芷歌同意。',
    no: button('继续下', 'resign-no'),
    yes: button('确认认输', 'resign-yes'),
  });

/** `reply`: the move that would mate the player. */
export const mateWarning = (reply: string): Markup =>
  askCard({
    id,
    title: '这步有被将死的危险',
    text: `走完这步，芷歌可用 ${reply} 直接将死你，你的帅会没有任何合法应手。还要继续走吗？`,
    no: button('换一步', 'warn-no'),
    yes: button('仍然要走', 'warn-yes'),
    wantsNo: true,
  });

export const undoQuestion = (mine: string, hers: string, left: number): Markup =>
  askSheet({
    id,
    title: '要悔棋吗？',
    text: html`将撤回你${mine}，以及芷歌${hers}。<br>本局你还有 <b>${left}</b> 次；无论芷歌是否同意，这次都会扣一次。`,
    no: button('再想想', 'undo-cancel'),
    yes: button('确定悔棋', 'undo-confirm'),
  });

export const herUndoQuestion = (hers: string, mine: string, left: number): Markup =>
  askSheet({
    id,
    title: '芷歌想悔棋',
    text: html`将撤回芷歌${hers}，你刚走的${mine}也会一并撤回。<br>本局芷歌还剩 <b>${left}</b> 次；无论你是否同意，这次都会计入次数。`,
    no: button('拒绝', 'undo-refuse'),
    yes: button('同意', 'undo-agree'),
  });
