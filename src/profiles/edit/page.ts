import { Store } from '../../core/document/store';
import { type ActionName, act } from '../../core/markup/act';
import { byId, markupOf, setMarkup } from '../../core/markup/dom';
import { attr, html, type Markup } from '../../core/markup/html';
import { icon } from '../../core/markup/icons';
import { mediaUrl } from '../../core/markup/media-address';
import { pictureHooks } from '../../core/markup/picture-hooks';
import type { Me } from '../../core/records';
import { reduceRichText } from '../../posts/rich-body';
import { navBar } from '../../shell/frame/nav-bar';
import { objectionPlace } from '../../shell/frame/objection';
import { avatarHTML } from '../../shell/members/avatar';
import { go } from '../../shell/page/navigate';
import { refreshSelf } from '../../shell/sync/self-refresh';
import { MARK_LEVELS } from '../bio';
import { birthdayHTML } from './birthday-part';
import { draftOf, forgetDraft } from './draft';
import { BACKGROUND_LEVEL, COLOUR_LEVEL, gateLevel } from './gates';
import { NAME_COLOURS } from './name-colours';
import { LONGEST_NAME, saveProfile } from './save';

export function openEditor(): void {
  forgetDraft();
  // What is saved here must not undo a name that was changed on another phone.
  void refreshSelf(true);
  go('editProfile');
}

export function renderEditProfile(): Markup {
  const { me } = Store.get();
  const draft = draftOf(me);
  const level = gateLevel(me);
  const isBusy = saveProfile.isBusy();
  const { code, nameQuota = 2, nameChanges = 0 } = me;
  return html`
    <div class="page">
      ${navBar('编辑资料', html`<button type="button" class="btn btn-primary small"${act('save-profile')}${attr('disabled', isBusy)}${attr('aria-busy', isBusy && 'true')}>保存</button>`)}
      <div class="scroll ed-page">
        ${faceHTML(me)}
        ${genderHTML(me)}
        ${birthdayHTML(me, draft)}
        <section class="ed-part">
          <h2 class="field-label">头像框与称号</h2>
          <button type="button" class="btn wide"${act('open-frames')}>${icon('spark')}管理头像框与称号</button>
          <p class="hint">可试戴并装备头像框与称号，保存后全站生效。</p>
        </section>
        ${backgroundHTML(me, level)}
        ${coloursHTML(me, level)}
        <section class="ed-part">
          <label class="field">
            <span class="field-label">用户名</span>
            <input id="editName" class="input" maxlength="${LONGEST_NAME}" autocomplete="off" enterkeyhint="done" value="${draft.name}">
          </label>
          ${objectionPlace()}
          <p class="hint">编号 ${code || '------'} 不可修改；本周可改名 ${nameQuota} 次，已改 ${nameChanges} 次</p>
        </section>
        ${bioPartHTML(level)}
        <div class="end"></div>
      </div>
    </div>`;
}

function faceHTML(me: Me): Markup {
  return html`
    <div class="ed-face">
      <div class="ed-face-box">
        ${avatarHTML(me, 'lg me-ring')}
        <button type="button" class="ed-camera"${act('avatar-menu')} aria-label="更换头像">${icon('camera')}</button>
      </div>
      <div>
        <button type="button" class="btn small ghost"${act('avatar-menu')}>更换头像</button>
        ${me.photo && html`<button type="button" class="btn small quiet"${act('clear-my-photo')}>恢复默认</button>`}
      </div>
    </div>`;
}

const GENDERS = [
  ['男', 'male'],
  ['女', 'female'],
  ['保密', ''],
] as const;

function genderHTML({ gender = '', genderVisible }: Me): Markup {
  const isShown = genderVisible === true;
  return html`
    <section class="ed-part">
      <h2 class="field-label">性别</h2>
      <div class="gender-row">${GENDERS.map(([label, value]) => {
        const isOn = value === gender;
        return html`<button type="button" class="seg-btn${isOn && ' on'}"${act('set-gender', value)}${attr('aria-pressed', String(isOn))}>${label}</button>`;
      })}</div>
      <label class="gender-toggle">
        <input id="genderVisible" type="checkbox"${attr('checked', isShown)}${attr('disabled', !gender)}>
        <span>在个人主页展示性别（社区帖子和评论区永远不显示）</span>
      </label>
      <p class="hint">只有你打开这个开关，别人进入你的个人主页时才看得到性别；发帖、评论、列表一律不显示。</p>
    </section>`;
}

/** How often in a week the background may be changed, by level. */
const BACKGROUNDS = [1, 2, 2, 3, 3, 4] as const;

function backgroundHTML(me: Me, level: number): Markup {
  const { bgImg, bgChanges = 0, avatarQuota = 3, avatarChanges = 0 } = me;
  const quota = me.bgQuota || BACKGROUNDS[Math.min(level, BACKGROUNDS.length) - 1] || 1;
  const isLocked = level < BACKGROUND_LEVEL;
  return html`
    <section class="ed-part">
      <h2 class="field-label">主页背景${isLocked && ' · LV4 檀翼解锁'}</h2>
      <div class="ed-bg${isLocked && ' locked'}">
        ${
          bgImg
            ? html`<img class="ed-bg-img" src="${mediaUrl(bgImg)}" alt="主页背景预览" ${pictureHooks('background')}>`
            : html`<span class="ed-bg-none">默认蓝色渐变</span>`
        }
        <div>
          <button type="button" class="btn small"${act('pick-bg-photo')}>${isLocked && icon('lock')}上传 16:9 背景图</button>
          ${bgImg && html`<button type="button" class="btn small quiet"${act('clear-bg-photo')}>恢复默认背景</button>`}
        </div>
      </div>
      <p class="hint">背景图会做压暗处理，保证头像、昵称与简介清晰可读</p>
      <p class="hint">本周可更换背景 ${quota} 次，已换 ${bgChanges} 次${quota <= bgChanges && '（本周次数已用完）'}</p>
      <p class="hint">本周可更换头像 ${avatarQuota} 次，已换 ${avatarChanges} 次</p>
    </section>`;
}

function coloursHTML({ nameColor = '' }: Me, level: number): Markup {
  const isLocked = level < COLOUR_LEVEL;
  return html`
    <section class="ed-part">
      <h2 class="field-label">名称颜色${isLocked && ' · LV5 檀辉解锁'}</h2>
      ${
        isLocked
          ? html`<p class="hint">达到 LV5 后可在这里挑选名称颜色。</p>`
          : html`<div class="chips">${NAME_COLOURS.map(([value, label, dot]) => {
              const isOn = value === nameColor;
              return html`<button type="button" class="chip${isOn && ' active'}"${act('name-color', value)}${attr('aria-pressed', String(isOn))}><i class="ed-dot" style="background: ${dot}"></i>${label}</button>`;
            })}</div>`
      }
    </section>`;
}

const TOOLS = [
  ['bio-bold', MARK_LEVELS.b, html`<b>B</b>`, '加粗'],
  ['bio-italic', MARK_LEVELS.i, html`<i>I</i>`, '斜体'],
  ['bio-underline', MARK_LEVELS.u, html`<u>U</u>`, '下划线'],
] as const satisfies readonly (readonly [ActionName, number, Markup, string])[];

function bioPartHTML(level: number): Markup {
  return html`
    <section class="ed-part">
      <h2 class="field-label">个人简介 · 最多 60 字</h2>
      <div class="ed-tools">${TOOLS.map(([action, need, sample, label]) =>
        level >= need
          ? html`<button type="button"${act(action)} data-keep-focus aria-label="${label}">${sample}</button>`
          : html`<button type="button" class="is-locked"${act('bio-locked')} data-need="${need}" data-keep-focus aria-disabled="true" aria-label="${label}，LV${need} 解锁">${sample}<small>LV${need}</small></button>`,
      )}</div>
      <div id="editBio" class="input ed-bio" contenteditable="true" role="textbox" aria-multiline="true" aria-label="个人简介" data-ph="写一句让同好记住你的话"></div>
      ${objectionPlace()}
      <p id="bioLineTip" class="hint">最多 60 字；加粗/斜体/下划线分别按 LV3 / LV4 / LV5 解锁。</p>
    </section>`;
}

/** What was last written into the biography's field, which the page leaves alone. */
let written = '';

export function fillBio(isNew: boolean): void {
  const field = byId('editBio');
  const { bio } = draftOf(Store.get().me);
  if (!field) return;
  // Written anew, what the member has typed would lose its caret, which "bold" needs also without the keyboard.
  const isTyped = document.activeElement === field || bio === markupOf(field);
  if (!isNew && (bio === written || isTyped)) return;
  written = bio;
  setMarkup(field, reduceRichText(bio));
}
