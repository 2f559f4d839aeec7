import { TOOL_HOUSE, TOOL_LIVE } from '../core/base/settings';

export interface Tool {
  readonly id: string;
  readonly name: string;
  readonly url: string;
  readonly desc: string;
  readonly thumb: string;
  readonly tag: string;
}

/** Sites of the community's members that the tools page leads to. */
export const TOOLS: readonly Tool[] = [
  {
    id: 'live',
    name: '檀芷歌演唱会工具',
    url: TOOL_LIVE,
    desc: '线上场馆、座席与演出信息，由同好维护的演唱会辅助站点。',
    thumb: 'tool-live.png',
    tag: '演唱会',
  },
  {
    id: 'house',
    name: '檀芷歌小屋',
    url: TOOL_HOUSE,
    desc: '一封来自芷歌的信，点开就能听见她把心里的话慢慢读给你听。',
    thumb: 'tool-house.png',
    tag: '同人企划',
  },
];
