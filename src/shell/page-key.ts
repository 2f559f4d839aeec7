import { type Ui, ui } from './ui';

/**
 * Two chats, posts, profiles or policies are different pages although they share a view: neither typed
 * text nor a scroll position may pass from one to the other.
 */
export function pageKey(of: Ui = ui): string {
  const id = idOfPage(of);
  return id ? `${of.view}|${id}` : of.view;
}

function idOfPage(of: Ui): string | null | undefined {
  switch (of.view) {
    case 'chat':
      return of.chatId;
    case 'postDetail':
      return of.postId;
    case 'userProfile':
      return of.profileUid;
    case 'myPosts':
      return of.postsUid;
    case 'mailDetail':
      return of.mailOpenId;
    case 'rules':
      return of.rulesTab;
    default:
      return null;
  }
}
