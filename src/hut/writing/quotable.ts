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
  // As young people write it, past the filters.
  /紫砂|自[鲨沙刀]|(想|去|要)(似|鼠|嘎|4)(了|掉|$)/,
  /撑不(住|下去)|熬不(住|下去)|不(想|用|要)(再)?醒|解脱|(结束|了结)(这|掉)?一切|跳下去|从.{0,6}下去$|另一个世界/,
  /没有我.{0,8}(更好|轻松)|没(有)?人(需要|在乎)我|(没|不该)(有)?(被)?(出生|生下来)/,
  /(又|再)割了|(一把|太多|好多)药|药吃多/,
  /(爸|妈|他|她|老师).{0,4}(打|摸|碰|逼)(了)?我/,
];

export function mayBeQuoted(line: string): boolean {
  const words = line.replace(/\s+/g, ' ');
  const close = words.replace(/[\s·.。,，、*_-]+/g, '');
  return !WORST_HOURS.some((hour) => hour.test(words) || hour.test(close));
}
