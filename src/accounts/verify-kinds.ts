import type { VerifyType } from '../core/records';
import { ui } from '../shell/state/ui';

/** What can be certified, in the order of the form. */
export const KINDS = {
  yellow: {
    subs: [
      '虚拟形象',
      '音乐人',
      '个人创作者',
      '用户代表',
      'Coser',
      '游戏制作人',
      '游戏策划',
      '画师',
      '调音师',
      '水友赛获胜队伍',
    ],
    usual: '虚拟形象',
  },
  blue: {
    subs: ['官方账号', '企业认证', '工作室认证', '社团认证', '游戏制作组', '游戏策划', 'Coser'],
    usual: '工作室认证',
  },
} as const satisfies Record<VerifyType, { subs: readonly string[]; usual: string }>;

export interface ChosenKind {
  type: VerifyType;
  sub: string;
  /** The official team hands out a code for these. */
  needsCode: boolean;
}

/** What the form stands at. A sub-type of the other type counts as none. */
export function chosenKind(): ChosenKind {
  const type = ui.vType === 'yellow' ? 'yellow' : 'blue';
  const { subs, usual } = KINDS[type];
  const sub = subs.find((one) => one === ui.vSub) ?? usual;
  return { type, sub, needsCode: sub === '官方账号' };
}
