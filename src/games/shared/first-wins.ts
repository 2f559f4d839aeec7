import { API } from '../../core/api';
import { flag, number, record } from '../../core/base/read';
import { sameAccount } from '../../core/server/connection';
import { toast } from '../../shell/frame/toast';

interface Win {
  game: string;
  level: string;
  /** As members read it: 象棋噩梦 */
  name: string;
  /** So many are remembered when the server names no limit. */
  places: number;
  extra?: Parameters<typeof API.gameRecord>[3];
}

/** The first members to win at a game's hardest level are remembered for ever; the server counts them. */
export async function reportWin({ game, level, name, places, extra }: Win): Promise<void> {
  const isMine = sameAccount();
  const reply = record(await API.gameRecord(game, level, 'win', extra).catch(() => null));
  const place = number(reply.ordinal);
  const isRemembered = flag(reply.recorded) && place > 0 && place <= number(reply.limit, places);
  if (isRemembered && isMine()) toast(`${name}全服第 ${place} 位通关，限量成就已记录`);
}
