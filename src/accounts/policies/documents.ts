import { OFFICIAL_WECHAT } from '../../core/base/settings';
import { IMAGE_HOST } from '../../core/markup/image-cdn';
import { POLICY_NOTICE_VERSION } from '../../shell/news/policy-version';
import community from './community.md?raw';
import copyright from './copyright.md?raw';
import minor from './minor.md?raw';
import { type Policy, readPolicy } from './policy-markup';
import privacy from './privacy.md?raw';
import support from './support.md?raw';
import terms from './terms.md?raw';

const facts = {
  officialWechat: OFFICIAL_WECHAT,
  policyVersion: POLICY_NOTICE_VERSION,
  imageHost: IMAGE_HOST,
};

export const QNL_POLICIES = {
  terms: readPolicy(terms, facts),
  privacy: readPolicy(privacy, facts),
  minor: readPolicy(minor, facts),
  support: readPolicy(support, facts),
  community: readPolicy(community, facts),
  copyright: readPolicy(copyright, facts),
} satisfies Record<string, Policy>;
