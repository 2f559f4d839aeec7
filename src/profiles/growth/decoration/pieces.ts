import { G } from '../../../core/base/app';
import { Store } from '../../../core/document/store';
import { html, type Markup } from '../../../core/markup/html';
import { icon } from '../../../core/markup/icons';
import { avatarHTML } from '../../../shell/members/avatar';
import { titleTag } from '../../../shell/members/member-tags';
import { lineOf } from '../achievements/words';
import { GROUP_LABEL, type Item, KINDS, type Kind } from './catalogue';
import { use } from './controls';
import { equip, nameOf, owns, trouble, wardrobe, wornItem } from './wardrobe';

/** One tab of the panel: what is worn, what could be, and what it takes to get the rest. */
export function renderBucket(kind: Kind): Markup {
  const { catalog } = wardrobe[kind];
  return html`
    ${G.TEST_ALL_FRAMES === true && html`<p class="fr-test">测试版：全部${KINDS[kind].word}已临时解锁，正式版按等级与官方发放</p>`}
    ${tryOnHTML(kind)}
    ${kind === 'frame' && HOW_TO_GET}
    ${shelf(
      '已解锁',
      kind,
      catalog.filter((item) => owns(kind, item)),
    )}
    ${shelf(
      '未解锁',
      kind,
      catalog.filter((item) => !owns(kind, item)),
    )}
    ${kind === 'frame' && sizesHTML()}
    <div class="end"></div>`;
}

function tryOnHTML(kind: Kind): Markup {
  const item = wornItem(kind);
  const name = item?.name ?? (kind === 'frame' ? '默认' : '未装备');
  return html`
    <div class="fr-try">
      ${kind === 'frame' ? face(item?.style) : titleTag({ title: { key: item?.id ?? '', name } })}
      <p>已装备：${name}</p>
    </div>`;
}

/** The member's own face in a ring, which moves unless it is out of reach. */
function face(style = 'default', isAlive = true): Markup {
  const frame = { id: style, name: '', style, resource: '' };
  return avatarHTML({ ...Store.get().me, frame }, isAlive ? 'me-ring' : '');
}

const HOW_TO_GET = html`
  <details class="fr-help">
    <summary>头像框怎么获得${icon('chevronRight', 'chev')}</summary>
    <p>注册自带「初始细环」；升到 LV2 解锁「静态细环」，LV4 解锁「流光头像框」。</p>
    <p>「官方金环」「官方墨环」由官方活动发放，「冬日限定环」为澄音季 · 冬日活动限定。</p>
    <p>等级框会在头像外圈显示呼吸 / 流光动效，不改变头像尺寸；未解锁的框会灰显。</p>
  </details>`;

function shelf(title: string, kind: Kind, items: readonly Item[]): Markup | false {
  return (
    items.length > 0 &&
    html`
      <h2 class="section-head">${title}<small>${items.length} 款</small></h2>
      <div class="fr-grid">${items.map((item) => cardHTML(kind, item))}</div>`
  );
}

function cardHTML(kind: Kind, item: Item): Markup {
  const { id, name, group, condition, style } = item;
  const isOwned = owns(kind, item);
  const isWrong = trouble.of === nameOf(kind, item);
  const classes = [
    'fr-card',
    id === wardrobe[kind].equipped && 'eq',
    !isOwned && 'locked',
    equip.isBusy(kind, id) && 'busy',
    isWrong && 'err',
  ].filter(Boolean);
  return html`
    <button type="button" class="${classes.join(' ')}" data-fr-kind="${kind}"${use('data-fr-id', id)}>
      ${kind === 'frame' ? face(style, isOwned) : html`<span class="fr-chip">${titleTag({ title: { key: id, name } })}</span>`}
      <b>${name}</b>
      <small>${GROUP_LABEL[group]}</small>
      <small class="fr-state">${lineOf(isOwned ? '已拥有' : '未解锁', condition || '完成对应条件后解锁')}</small>
      <span class="fr-err" role="alert">${isWrong && trouble.words}</span>
    </button>`;
}

const SIZES = [
  ['fr-34', '34 · 列表'],
  ['fr-40', '40 · 帖内'],
  ['fr-62', '62 · 主页'],
  ['fr-round', '40 · 圆形示例'],
] as const;

function sizesHTML(): Markup {
  const style = wornItem('frame')?.style;
  return html`<div class="fr-sizes">${SIZES.map(([size, label]) => html`<div class="${size}">${face(style)}${label}</div>`)}</div>`;
}

export const NO_ACCOUNT = html`
  <div class="empty">${icon('user')}登录后查看装饰<small>登录账号后即可试戴与装备头像框、称号。</small></div>`;

const CARD = html`<div class="fr-card"><i class="skel"></i><i class="skel"></i><i class="skel"></i></div>`;

/** Has the shape of what is still to come. */
export const WAITING = html`
  <div class="fr-wait" role="status" aria-label="正在加载">
    <div class="fr-try"><i class="skel"></i></div>
    <div class="fr-grid">${[CARD, CARD, CARD, CARD]}</div>
  </div>`;
