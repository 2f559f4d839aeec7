import { API } from '../core/api';
import { Store } from '../core/document/store';
import { act } from '../core/markup/act';
import { type Child, html, type Markup } from '../core/markup/html';
import { icon } from '../core/markup/icons';
import { vBadge } from '../core/markup/verify-badge';
import type { Me } from '../core/records';
import { achOf } from '../core/rules/achievements';
import type { LevelInfo } from '../core/rules/levels';
import { mailUnread } from '../shell/frame/mail-button';
import { avatarHTML } from '../shell/members/avatar';
import { genderIcon, titleTag } from '../shell/members/member-tags';
import { achStrip } from './achievement-strip';
import { bioHTML } from './bio';
import { letterBadgeHTML, levelChip, punishTags } from './chips';
import { ownLevel } from './growth/levels/own-level';
import { heroHTML, heroName } from './hero';
import { myStats, type OwnStats } from './own-stats';
import { myMbti } from './personality';
import { type Way, wayHTML } from './way-row';

/** The tab of the signed-in member: who they are, and the ways to all that is theirs. */
export function renderProfile(): Markup {
  const { me } = Store.get();
  const stats = myStats();
  const level = ownLevel();
  return html`
    <div class="page">
      <div class="scroll">
        ${headHTML(me, level, stats)}
        ${shortcutsHTML(hasNewAchievement(me, stats))}
        <button type="button" class="share-promo"${act('make-poster')}>
          <span class="row-main"><b>分享给他人</b><small>生成一张迎新宣传图，发给同好或群里</small></span>
          <span class="go">生成 ›</span>
        </button>
        ${rowsOf(me, level).map((rows) => html`<div class="list">${rows.map(wayHTML)}</div>`)}
        <div class="end"></div>
      </div>
    </div>`;
}

/** What the page takes down when it is about to be seen. */
export function noteProfileSeen(): void {
  const { me, settings } = Store.get();
  const stats = myStats();
  // Other pages ask for the level without counting anew.
  me.lv = ownLevel().lv;
  const isKnown = !API.isRemote() || me.achievements !== undefined;
  if (!isKnown || (settings.achSeen && settings.achSeenInit)) return;
  settings.achSeen = gotKeys(me, stats);
  settings.achSeenInit = true;
  Store.save();
}

function gotKeys(me: Me, stats: OwnStats): string[] {
  return achOf(me, stats).flatMap((one) => (one.got ? one.key : []));
}

function hasNewAchievement(me: Me, stats: OwnStats): boolean {
  const { achSeen } = Store.get().settings;
  return achSeen !== undefined && gotKeys(me, stats).some((key) => !achSeen.includes(key));
}

function headHTML(me: Me, level: LevelInfo, stats: OwnStats): Markup {
  const { code, joined, bio, gender, birthdaySelf, flowerReceived = 0 } = me;
  const title = titleTag(me);
  return heroHTML(
    me,
    true,
    html`
      <button type="button" class="hero-edit"${act('edit-profile')} aria-label="编辑资料">${icon('edit')}编辑</button>
      <div class="hero-top">
        <button type="button" class="avatar-tap"${act('edit-profile')} aria-label="更换头像与资料">${avatarHTML(me, 'me-ring')}</button>
        <div class="hero-who">
          ${heroName(me, '未登录', [me.v && vBadge('', me.vType, me.vSub), levelChip(level, me, ['level'])])}
          <div class="hero-meta"><span>编号 ${code || '------'} · ${monthJoined(joined)}</span>${genderIcon(gender)}${punishTags(me)}</div>
          ${title.text && html`<div class="hero-title-row">${title}</div>`}
        </div>
      </div>
      ${bio && html`<p class="hero-bio">${bioHTML(bio, level.lv)}</p>`}
      <div class="hero-chips">
        ${birthdaySelf?.filled && birthdaySelf.text && html`<span>🎂 ${birthdaySelf.text}</span>`}
        <span>❀ ${flowerReceived}</span>
        ${myMbti(me, true)}
      </div>
      ${achStrip(me, stats)}`,
  );
}

function monthJoined(joined: number | undefined): string {
  const date = new Date(joined || Number.NaN);
  if (Number.isNaN(date.getTime())) return '加入时间待同步';
  return `${date.getFullYear()}年${date.getMonth() + 1}月加入`;
}

function shortcutsHTML(isNew: boolean): Markup {
  const unread = mailUnread();
  return html`
    <div class="quicks">
      <button type="button" class="quick"${act('my-posts')}>${icon('grid')}我的帖子</button>
      <button type="button" class="quick"${act('following')}>${icon('users')}关注 / 好友</button>
      <button type="button" class="quick"${act('achievements')}>${icon('badge')}${isNew && html`<span class="red-dot"></span>`}成就</button>
      <button type="button" class="quick"${act('mail')}>${icon('mail')}邮箱${unread > 0 && ` · ${unread}`}</button>
    </div>`;
}

function rowsOf(me: Me, level: LevelInfo): Way[][] {
  const { flowers = 0, birthdaySelf } = me;
  return [
    [
      {
        action: 'flowers',
        drawing: 'gift',
        label: '小花赞赏',
        about: '做任务领花 · 给喜欢的帖子投花、给好友送花',
        value: `❀ ${flowers}`,
      },
      {
        action: 'birthday',
        drawing: 'cake',
        label: '生日系统',
        about: birthdaySelf?.filled
          ? '公历 / 农历生日 · 可以设置是否展示'
          : '填写生日，生日当天会收到祝福与奖励',
        value: birthdayValue(me),
      },
      {
        action: 'level',
        drawing: 'badge',
        label: '等级中心',
        about: '经验、签到、升级特权都在这里',
        value: `LV${level.lv} ${level.name}`,
      },
      {
        action: 'open-frames',
        drawing: 'spark',
        label: '装饰 · 头像框与称号',
        about: '查看已解锁头像框与称号，点选即可装备',
      },
      {
        action: 'letter-write',
        drawing: 'edit',
        label: '一起写信',
        about: '匿名寄给愿意收信的同好，也可以查看回信',
        value: letterBadgeHTML(),
      },
      { action: 'favorites', drawing: 'star', label: '我的收藏' },
    ],
    [
      { action: 'announce', drawing: 'bell', label: '公告与更新' },
      {
        action: 'open-zhiri',
        drawing: 'moon',
        label: '芷日计划',
        about: '檀芷歌的小屋 · 偶尔落笔的手记',
        value: '进入',
      },
      {
        action: 'thanks',
        drawing: 'heart',
        label: '感谢有你',
        about: '写给每一个支持过岚汐的人',
      },
      {
        action: 'security',
        drawing: 'shield',
        label: '安全中心',
        about: '账号安全 · 举报记录 · 社区治理',
        value: securityValue(me),
      },
      { action: 'settings', drawing: 'settings', label: '设置' },
    ],
    [
      { action: 'clear-data', drawing: 'trash', label: '清理本地数据' },
      { action: 'logout', drawing: 'logout', label: '退出登录', isDanger: true },
    ],
  ];
}

function birthdayValue({ birthdaySelf }: Me): string {
  if (!birthdaySelf?.filled) return '去填写';
  return birthdaySelf.today ? '今天生日 🎂' : (birthdaySelf.text ?? '');
}

const GOOD_SCORE = 90;

function securityValue({ security, securityEmail }: Me): Child {
  if (!security) return securityEmail ? '已绑定' : '未绑定';
  const { score } = security;
  return html`<span class="${score >= GOOD_SCORE ? 'score-good' : 'score'}">安全分 ${score}</span>`;
}
