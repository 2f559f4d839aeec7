import cover from '../../assets/art/games/cover-mine.svg';
import { G } from '../../core/base/app';
import { addGame } from '../hub/games';
import { mine } from './index';

addGame({
  control: 'mine',
  drawing: 'mine',
  cover,
  title: '和芷歌扫雷',
  text: '各自独立雷图 · 可看她的进度 · 先完成者胜',
  tag: '新开放',
  label: '扫雷',
  // Its layer closes onto the hub, which stays open beneath it.
  room: mine,
  open: () => G.Mine?.open?.(),
});
