import type { ActionTable } from '../../core/markup/act';
import { pickBgPhoto, pickMyPhoto } from '../../media/pick/profile-pictures';
import { explainLocked, markBio } from './bio-tools';
import { clearBackground, setGender, setLevelLabel, setNameColour } from './choices';
import { clearMyPhoto, openDefaultFaces, openFaceMenu, pickDefaultFace } from './face';
import { BACKGROUND_LEVEL, mayFrom } from './gates';
import { openEditor } from './page';
import { saveProfile } from './save';

/** What the editor of the own profile offers. */
export const editActions = {
  'edit-profile': { run: () => openEditor() },
  'bio-bold': { run: () => markBio('bold') },
  'bio-italic': { run: () => markBio('italic') },
  'bio-underline': { run: () => markBio('underline') },
  'bio-locked': { run: (_, tool) => explainLocked(tool?.dataset.need) },
  'save-profile': { run: () => void saveProfile() },
  'avatar-menu': { run: () => openFaceMenu() },
  'pick-my-photo': { run: () => pickMyPhoto('gallery') },
  'pick-my-photo-camera': { run: () => pickMyPhoto('camera') },
  'default-avatar': { run: () => openDefaultFaces() },
  'pick-my-avatar': { run: (index) => void pickDefaultFace(Number(index)) },
  'clear-my-photo': { run: () => void clearMyPhoto() },
  'pick-bg-photo': { run: () => pickBackground() },
  'clear-bg-photo': { run: () => clearBackground() },
  'set-gender': { run: (gender) => setGender(gender ?? '') },
  'name-color': { run: (colour) => setNameColour(colour ?? '') },
  'lv-display': { run: (form) => setLevelLabel(form) },
} satisfies ActionTable;

function pickBackground(): void {
  if (mayFrom(BACKGROUND_LEVEL, '主页背景需要达到 LV4 檀翼')) pickBgPhoto();
}

type Table = typeof editActions;
declare module '../../core/markup/act' {
  interface ActionRegistry extends Table {}
}
