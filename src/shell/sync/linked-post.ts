import { type Source, source } from '../page/source';
import { fetchPost } from './fetch-post';

let wanted = '';

const linkedPost = source({ name: 'linked-post', fetch: () => fetchPost(wanted) });

/** For a link that opens its page before the post is here. */
export function loadLinkedPost(id: string): void {
  wanted = id;
  void linkedPost.load();
}

/** Whether a post that is not here may still come. */
export function linkedPostState(id: string | null): Source<boolean>['state'] {
  return id === wanted ? linkedPost.state : 'unasked';
}

export const LINKED_POST = linkedPost.name;
