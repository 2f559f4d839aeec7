/** The pages of members: the own tab and its editor, others, and the lists of who follows whom. */
import './profile.css';
import './edit/edit.css';
import { addActions } from '../core/act';
import { G } from '../core/app';
import { byId, closest } from '../core/dom';
import { Store } from '../core/store';
import { learnFriends } from '../shell/followers';
import { addPages } from '../shell/pages';
import { render } from '../shell/render';
import { memberActions } from './actions-member';
import { editActions } from './edit/actions';
import { noteField } from './edit/draft';
import { fillBio, renderEditProfile } from './edit/page';
import { renderFollowing, searchWhileTyping } from './following-page';
import { renderFriends } from './friends-page';
import { stayCurrent } from './growth/stay-current';
import { MANNERS } from './manners';
import { renderUserProfile } from './member-page';
import { noteProfileSeen, renderProfile } from './own-page';

export { setLevelLabel } from './edit/choices';
export { openEditor } from './edit/page';
export { openFollowing } from './following-page';
export { openMember } from './open-member';
export { showXpLog } from './xp-log';

addActions(memberActions);
addActions(editActions);

addPages({
  profile: {
    ...MANNERS.profile,
    draw: renderProfile,
    seen: noteProfileSeen,
    enter: stayCurrent,
  },
  userProfile: { ...MANNERS.userProfile, draw: renderUserProfile },
  following: { ...MANNERS.following, draw: renderFollowing, enter: searchWhileTyping },
  friends: {
    ...MANNERS.friends,
    draw: renderFriends,
    enter: () => void learnFriends().then(render),
  },
  editProfile: {
    ...MANNERS.editProfile,
    draw: renderEditProfile,
    painted: fillBio,
    enter: followFields,
  },
});

/** What is typed is taken down at once, and the choices of the birthday follow one another. */
function followFields(left: AbortSignal): void {
  const stage = byId('stage');
  const onInput = ({ target }: Event): void => {
    if (!(target instanceof HTMLElement)) return;
    noteField(target, Store.get().me);
    if (target.id.startsWith('bday')) render();
  };
  const onChange = ({ target }: Event): void => {
    if (target instanceof HTMLInputElement && target.id === 'genderVisible') {
      G.setGenderVisible?.(target.checked);
    }
  };
  // Colours and pictures from elsewhere would be shown here and kept nowhere.
  const onPaste = (event: ClipboardEvent): void => {
    if (!closest(event.target, '#editBio')) return;
    event.preventDefault();
    document.execCommand('insertText', false, event.clipboardData?.getData('text/plain'));
  };
  stage?.addEventListener('paste', onPaste, { signal: left });
  stage?.addEventListener('input', onInput, { signal: left });
  stage?.addEventListener('change', onChange, { signal: left });
}
