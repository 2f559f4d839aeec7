/**
 * A letter stays for good, and is opened again on better days. What somebody wrote in their worst hour
 * must not wait for them there.
 */
const WORST_HOURS = [
  /自杀|自尽|自残|自伤|自虐|轻生|寻死|求死|找死|送死/,
  /(想|要|去|该)死|死了(算|就好|一了百了)|不如死|活腻|赴死/,
  /(不想|不愿|没法|不该|不配)(再)?活|活(着)?(不下去|没意思|没意义|好累|太累)|活够/,
  /割(腕|手|自己)|划(手|自己)|跳(楼|桥|河|江|海|轨)|上吊|烧炭|吞药|安眠药|服毒/,
  /(结束|了结|放弃)(我的|自己的?|这条)?(生命|性命|一切|自己)|遗书|离开这个世界|消失就好|想消失/,
  /伤害(我)?自己|kill myself|suicid|self.?harm|want to die|end my life/i,
];

export function mayBeQuoted(line: string): boolean {
  const words = line.replace(/\s+/g, ' ');
  const close = words.replace(/[\s·.。,，、*_-]+/g, '');
  return !WORST_HOURS.some((hour) => hour.test(words) || hour.test(close));
}
