import * as pictures from './picture-uploads';
import * as typed from './typed-uploads';
import { unlessGone } from './unless-gone';

export const { uploadImage } = pictures;
export const uploadImageBlob = unlessGone(pictures.uploadImageBlob);
export const uploadVideo = unlessGone(typed.uploadVideo);
export const uploadAudio = unlessGone(typed.uploadAudio);
