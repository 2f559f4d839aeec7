import { type ActionTable, addActions } from '../core/markup/act';
import { openDialog } from '../shell/frame/dialog';
import { featureVersionLocked } from '../shell/news/update';
import { goBack } from '../shell/page/navigate';
import { comingPages, inRoom, room } from '../shell/page/room';
import { releaseHistory } from '../shell/page/way-back';

const hut = room(() => import('./room'));

comingPages(hut, {
  zhiri: {
    hidesTabs: true,
    ownsWayBack: true,
    // Of her paper, which has one colour at every hour.
    bars: () => ({ status: '#F4F1EA', darkIcons: true, foot: '#F4F1EA' }),
    back() {
      releaseHistory();
      goBack();
      return true;
    },
  },
});

/** The ways into the hut from the rest of the app. */
const doorActions = {
  'open-zhiri': { run: () => knock() },
  'zhiri-chat-ask': { run: () => !featureVersionLocked() && askForTalk() },
  'activity-games': { run: () => askForGames() },
  'activity-coin': { run: () => inRoom(hut, ({ enterCoins }) => enterCoins()) },
} satisfies ActionTable;
addActions(doorActions);

function knock(): void {
  openDialog({
    title: '要进芷歌的小屋吗？',
    desc: '进去后会播放小屋的背景音乐，离开时自动停下。第一次来会先让你写一个称呼。',
    okText: '进入小屋',
    cancelText: '先不进',
    onOk: () => inRoom(hut, ({ enterZhiriHut }) => enterZhiriHut()),
  });
}

function askForTalk(): void {
  openDialog({
    title: '要去芷歌的小屋吗？',
    desc: '进小屋后可以直接和檀芷歌聊天。她会用你写下的称呼叫你，也会记得冰箱和三餐。',
    okText: '去小屋聊聊',
    cancelText: '先不去',
    onOk: () => inRoom(hut, ({ enterZhiriChat }) => enterZhiriChat()),
  });
}

function askForGames(): void {
  openDialog({
    title: '游戏专区',
    desc: '五子棋、中国象棋、扫雷与斗兽棋都在芷日计划的游戏列表里。要直接去小游戏列表吗？',
    okText: '去芷日计划',
    cancelText: '先不去',
    onOk: () => inRoom(hut, ({ enterGames }) => enterGames()),
  });
}

type Table = typeof doorActions;
declare module '../core/markup/act' {
  interface ActionRegistry extends Table {}
}
