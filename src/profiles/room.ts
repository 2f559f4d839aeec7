/** The pages of members: the own tab and its editor, others, and the lists of who follows whom. */
import './profile.css';
import './edit/edit.css';
import { G } from '../core/base/app';
import { addActions } from '../core/markup/act';
import { render } from '../shell/page/render';
import { addPages } from '../shell/state/pages';
import { learnFriends } from '../shell/sync/followers';
import { memberActions } from './actions-member';
import { editActions } from './edit/actions';
import { fillBio, renderEditProfile } from './edit/page';
import { watchFields } from './edit/watch-fields';
import { renderFollowing, searchFollowed } from './following-page';
import { renderFriends } from './friends-page';
import { stayCurrent } from './growth/stay-current';
import { renderUserProfile } from './member-page';
import { learnMember } from './open-member';
import { noteProfileSeen, renderProfile } from './own-page';

addActions(memberActions);
addActions(editActions);

addPages({
  profile: { draw: renderProfile, seen: noteProfileSeen, enter: stayCurrent },
  userProfile: renderUserProfile,
  following: { draw: renderFollowing, typed: { followSearch: searchFollowed } },
  friends: { draw: renderFriends, enter: () => void learnFriends().then(render) },
  editProfile: { draw: renderEditProfile, painted: fillBio, enter: watchFields },
});

G.learnMember = learnMember;
