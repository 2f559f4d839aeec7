import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import { HOUR } from '../../core/base/time';
import { noteClaim, notePayment, REWARDS } from '../coins/claims';
import { addTo, countList } from '../kitchen/inventory';
import { retryMissedMeal, settleMeals } from '../kitchen/meals';
import { agreeOn, byItself, noteSent } from './agreement';
import { type CloudState, cloudOf } from './copy';
import { mergeCopy } from './merge';
import { readHut } from './read-hut';
import { type HutState, newHut } from './record';

type Copy = Readonly<Record<string, unknown>>;
const overTheLine = (copy: CloudState): Copy => JSON.parse(JSON.stringify(copy));

function newPhone(phone = 'mine'): HutState {
  const hut = { ...newHut(), phone };
  hut.agreed = agreeOn(hut);
  return hut;
}

test('two phones lose no coin, food or letter, whatever replies get lost', () => {
  const step = fc.record({
    phone: fc.constantFrom(0, 1),
    act: fc.constantFrom(
      ...([
        'earn',
        'buy',
        'claim',
        'more words',
        'read',
        'exchange',
        'send unseen',
        'lost reply',
        'refused',
        'restart',
      ] as const),
    ),
    n: fc.integer({ min: 1, max: 9 }),
  });
  fc.assert(
    fc.property(fc.array(step, { maxLength: 40 }), (steps) => {
      const phones = [newPhone('a'), newPhone('b')];
      let copy: Copy | null = null;
      let coins = 120;
      let milk = 0;
      const letters = new Set<string>();
      const paid = new Set<string>();

      const restart = (at: number) => {
        phones[at] = readHut(JSON.parse(JSON.stringify(phones[at])));
      };
      const exchange = (at: number, luck = 'exchange') => {
        const hut = phones[at] as HutState;
        if (copy && luck !== 'send unseen') mergeCopy(hut, copy);
        noteSent(hut);
        if (luck !== 'refused') copy = overTheLine(cloudOf(hut));
      };
      for (const { phone, act, n } of steps) {
        const hut = phones[phone] as HutState;
        if (act === 'earn') {
          hut.coins += n;
          coins += n;
        } else if (act === 'buy' && hut.coins >= 80) {
          hut.coins -= 4;
          addTo(hut.bag, 'milk');
          coins -= 4;
          milk++;
        } else if (act === 'claim') {
          const key = Object.keys(REWARDS)[n % 7] ?? '';
          if (hut.coinTasks.claims[`${key} ${key === 'check' ? 0 : ''}`]) continue;
          noteClaim(hut.coinTasks, key);
          hut.coins += REWARDS[key] ?? 0;
          if (!paid.has(key)) coins += REWARDS[key] ?? 0;
          paid.add(key);
        } else if (act === 'more words') {
          if (!notePayment(hut.coinTasks, 'words 2026-1-5', 30)) continue;
          hut.coins -= 30;
          if (!paid.has(act)) coins -= 30;
          paid.add(act);
        } else if (act === 'read') {
          hut.mailRead[`l${n}`] = true;
          letters.add(`l${n}`);
        } else if (act === 'restart') restart(phone);
        else if (act !== 'buy') exchange(phone, act);
      }
      for (const at of [0, 1, 0, 1]) exchange(at);

      for (const hut of phones) {
        expect(hut.coins).toBe(coins);
        expect(hut.bag).toEqual(milk ? [{ id: 'milk', n: milk }] : []);
        expect(new Set(Object.keys(hut.mailRead))).toEqual(letters);
      }
    }),
    { numRuns: 500 },
  );
});

test('a meal is eaten once, on however many phones the day is looked at', () => {
  vi.useFakeTimers({ now: new Date('2026-03-02T06:00') });
  const hut = newPhone();
  Object.assign(hut, { named: true, roomStart: Date.now(), fridge: [{ id: 'noodle', n: 3 }] });
  const look = (one: HutState) => byItself(one, () => settleMeals(one));
  look(hut);
  hut.agreed = agreeOn(hut);
  const other = readHut(JSON.parse(JSON.stringify(hut)));

  vi.setSystemTime(new Date('2026-03-02T14:00'));
  look(hut);
  const copy = overTheLine(cloudOf(hut));
  look(other);
  addTo(other.fridge, 'milk');
  mergeCopy(other, copy);
  look(other);
  vi.useRealTimers();

  expect(other.fridge).toEqual([
    { id: 'noodle', n: 1 },
    { id: 'milk', n: 1 },
  ]);
  expect(other.meals).toEqual(hut.meals);
});

test('each piece of food is there or was eaten, whatever the server has heard of the shopping', () => {
  const acts = ['shop', 'wait', 'exchange', 'refused', 'restart'] as const;
  const begin = new Date('2026-03-02T06:00').getTime();
  vi.useFakeTimers();
  fc.assert(
    fc.property(fc.array(fc.constantFrom(...acts), { maxLength: 20 }), (steps) => {
      vi.setSystemTime(begin);
      let hut = newPhone();
      Object.assign(hut, { named: true, roomStart: begin, seed: 7 });
      hut.agreed = agreeOn(hut);
      let copy = overTheLine(cloudOf(hut));
      let bought = 0;

      const look = () => byItself(hut, () => settleMeals(hut));
      const exchange = (luck = 'exchange') => {
        mergeCopy(hut, copy);
        look();
        noteSent(hut);
        if (luck !== 'refused') copy = overTheLine(cloudOf(hut));
      };
      for (const act of steps) {
        look();
        if (act === 'shop') {
          addTo(hut.fridge, 'noodle');
          bought++;
          retryMissedMeal(hut);
        } else if (act === 'wait')
          vi.setSystemTime(Math.min(Date.now() + 4 * HOUR, begin + 65 * HOUR));
        else if (act === 'restart') hut = readHut(JSON.parse(JSON.stringify(hut)));
        else exchange(act);
      }
      look();
      exchange();

      const days = [hut, ...Object.values(hut.mealHistory)];
      const eaten = days.flatMap(({ meals }) => Object.values(meals).filter((one) => !one.missed));
      expect(countList(hut.fridge) + eaten.length).toBe(bought);
    }),
    { numRuns: 500 },
  );
  vi.useRealTimers();
});

test('what this phone did not touch follows the server, field by field', () => {
  const hut = newPhone();
  Object.assign(hut, {
    fridge: [{ id: 'egg', n: 2 }],
    noteText: '晚安',
    guided: true,
    mailOpen: '2',
  });
  hut.settings.music = 'dusk';
  hut.agreed = agreeOn(hut);
  hut.pane = 'phone';

  const elsewhere = { pane: 'mail', mailOpen: '' };
  mergeCopy(hut, { fridge: null, guided: 7, settings: { bgm: false }, coins: 33, ...elsewhere });

  expect(hut).toMatchObject({
    fridge: [],
    noteText: '晚安',
    guided: true,
    settings: { sfx: true, bgm: false, music: 'dusk' },
    pane: 'phone',
    mailOpen: '2',
    coins: 33,
  });
});

test('a letter keeps the words that another phone has shown first', () => {
  const hut = newPhone();
  Object.assign(hut.mailBodies, { l0: '写在新手机上', l1: '第二封' });
  mergeCopy(hut, { mailBodies: { l0: '早就读过的' } });
  expect({ ...hut.mailBodies }).toEqual({ l0: '早就读过的', l1: '第二封' });
});

test('a rename that is open neither reaches the server nor is closed by it', () => {
  const hut = newPhone();
  Object.assign(hut, { name: '阿汐', named: true });
  hut.agreed = agreeOn(hut);
  Object.assign(hut, { name: '', prevName: '阿汐' });
  expect(cloudOf(hut).name).toBe('阿汐');
  mergeCopy(hut, overTheLine({ ...cloudOf(hut), name: '小潮' }));
  expect(hut).toMatchObject({ name: '', prevName: '小潮' });
});
