import { html } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { openDialog } from '../shell/frame/dialog';

const PEOPLE = {
  kind: '个人认证 · 黄 V',
  heading: '个人认证',
  about:
    '个人创作者认证。账号本人提交身份与作品证明，经官方审核后授予，认证类型会在主页和帖子里同步展示。',
  special: '水友赛获胜队伍',
  aboutSpecial:
    '岚汐官方水友赛获胜队伍成员认证。经赛事结果核对后授予，认证后直升 LV3，显示黄V 标识，并享受黄V 的 +10% 经验与不活跃保护。',
};

const TEAMS: typeof PEOPLE = {
  kind: '机构认证 · 蓝 V',
  heading: '机构 / 工作室认证',
  about: '机构 / 工作室认证。适用于团队、社团或工作室账号，经官方审核后授予。',
  special: '官方账号',
  aboutSpecial:
    '岚汐官方账号认证。由官方团队直接运营，用于发布公告、处理授权、举报与申诉等官方事务。',
};

/** Explains the verification mark that was tapped. */
export function explainBadge(badge: HTMLElement | undefined): void {
  const { vtype, vsub = '' } = badge?.dataset ?? {};
  const colour = vtype === 'yellow' ? 'yellow' : 'blue';
  const text = colour === 'yellow' ? PEOPLE : TEAMS;
  openDialog({
    title: '认证信息',
    html: html`
      <div class="badge-card ${colour}">
        <span class="badge-mark">${icon('check')}</span>
        <b>${vsub || text.heading}</b><small>${text.kind}</small>
      </div>`,
    desc: vsub === text.special ? text.aboutSpecial : text.about,
    okText: '知道了',
    cancelText: '',
  });
}
