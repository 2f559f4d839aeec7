export { uploadImage, uploadImageBlob } from './picture-uploads';
export { uploadAudio, uploadVideo } from './typed-uploads';
