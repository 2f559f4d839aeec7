import { Store } from '../../core/document/store';
import { byId } from '../../core/markup/dom';
import { toast } from '../../shell/frame/toast';
import { render } from '../../shell/page/render';
import { watchRichField } from '../../shell/page/rich-field';
import { bioMaxLines } from '../bio';
import { noteField } from './draft';
import { setGenderVisible } from './gender-visibility';

/** What is typed is taken down at once, and the choices of the birthday follow one another. */
export function watchFields(left: AbortSignal): void {
  const stage = byId('stage');
  const onInput = ({ target }: Event): void => {
    if (!(target instanceof HTMLElement)) return;
    noteField(target, Store.get().me);
    if (target.id === 'editBio') warnOfLongBio(target);
    if (target.id.startsWith('bday')) render();
  };
  const onChange = ({ target }: Event): void => {
    if (target instanceof HTMLInputElement && target.id === 'genderVisible') {
      setGenderVisible(target.checked);
    }
  };
  watchRichField('editBio', left);
  stage?.addEventListener('input', onInput, { signal: left });
  stage?.addEventListener('change', onChange, { signal: left });
}

function warnOfLongBio(bio: HTMLElement): void {
  // biome-ignore lint/performance/useDomNodeTextContent: only this text has the lines that are seen
  const lines = bio.innerText.replace(/\n$/, '').split('\n');
  if (lines.length > bioMaxLines()) toast('简介最多写 3 行，多出的行保存时会被忽略');
}
