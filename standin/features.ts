import { accountRoutes } from './accounts';
import { birthdayRoutes } from './birthday-zone';
import { careRoutes } from './care/routes';
import { chatRoutes } from './chats';
import { commentRoutes } from './comments';
import { adminRoutes } from './console/routes';
import { decorationRoutes } from './decoration';
import { flowerRoutes } from './flowers';
import { gameRoutes } from './games';
import { groupRoutes } from './groups';
import type { App } from './http';
import { hutRoutes } from './hut';
import { mailRoutes } from './mails';
import { mediaRoutes } from './media';
import { minorRoutes } from './minor';
import { postRoutes } from './posts';
import { profileRoutes } from './profiles';
import { quizRoutes } from './quiz/routes';
import { radioRoutes } from './radio';
import { safetyRoutes } from './safety';
import { seasonRoutes } from './season';
import { socialRoutes } from './social';
import { stickerRoutes } from './stickers';
import { supportRoutes } from './support';
import { travelRoutes } from './travel/routes';
import { uploadRoutes } from './uploads';
import type { World } from './world';

/** A new feature's endpoints: a function of its own, added here. */
export const FEATURES: readonly ((app: App, world: World) => void)[] = [
  accountRoutes,
  profileRoutes,
  socialRoutes,
  postRoutes,
  commentRoutes,
  chatRoutes,
  groupRoutes,
  mailRoutes,
  stickerRoutes,
  flowerRoutes,
  decorationRoutes,
  birthdayRoutes,
  uploadRoutes,
  mediaRoutes,
  safetyRoutes,
  minorRoutes,
  supportRoutes,
  hutRoutes,
  gameRoutes,
  seasonRoutes,
  careRoutes,
  quizRoutes,
  radioRoutes,
  travelRoutes,
  adminRoutes,
];
