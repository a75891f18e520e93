/*
 * Checks `Cycle`, which runs a generator of steps over and over, driven by `update`. A generator
 * can `yield* wait(...)`, yield a function that gets a `done` callback, or yield nothing and go on
 * in the next tick. `Weapon` notes what happens and keeps each `done`, so a test decides when a
 * charge ends and can also call a `done` that is out of date.
 */
import { expect, test } from 'vitest';
import { Cycle, type Steps, wait } from '../../../src/battle/world/Cycle';

/** Has a cycle with the steps of `list`, and notes what happens. A step ends when the test calls its `done`. */
class Weapon {
  readonly notes: string[] = [];
  /** The `done` of each charge so far. */
  readonly dones: (() => void)[] = [];
  readonly cycle: Cycle;

  constructor(list: (this: Weapon) => Steps) {
    this.cycle = new Cycle(this, list);
  }
  /**
   * Never calls `done` itself, so the cycle stays in this step until a test does.
   */
  charge(done: () => void): void {
    this.notes.push('charge');
    this.dones.push(done);
  }
  /** Updates the cycle once for each second, and returns what happened. */
  run(seconds: number): string[] {
    for (let i = 0; i < seconds; i++) this.cycle.update(1);
    // Empties the array in place: each call returns only what is new, and a reference to `notes`
    // taken earlier stays valid.
    return this.notes.splice(0);
  }
}

test('a cycle runs its steps in turn, then begins again in the next tick', () => {
  const weapon = new Weapon(function* () {
    yield* wait(2);
    yield this.charge;
    this.notes.push('strike');
    // A bare `yield` returns the duration of the tick that resumes it.
    const dt = yield;
    this.notes.push(`${dt} s later`);
  });
  for (const round of [0, 1]) {
    // A wait ends when more than its time has passed. After two ticks it is exactly 2 s, so the
    // charge begins in the third.
    expect(weapon.run(2)).toEqual([]);
    expect(weapon.run(5)).toEqual(['charge']);
    expect(weapon.cycle.currentStep).toBe(weapon.charge);

    weapon.dones[round]!();
    // `done` continues the generator at once: the strike is noted without a further `update`.
    expect([weapon.cycle.currentStep, weapon.notes.splice(0)]).toEqual([null, ['strike']]);
    expect(weapon.run(1)).toEqual(['1 s later']);
  }
});

test.each<[string, (this: Weapon) => Steps]>([
  [
    'a wait',
    function* () {
      yield* wait(0.5);
      this.notes.push('strike');
    },
  ],
  [
    'a step',
    function* () {
      // Here `done` is called before the step function has returned, and the cycle still has to go
      // on in the same tick.
      yield (done) => done();
      this.notes.push('strike');
    },
  ],
  [
    'a `yield`, which then does not wait',
    function* () {
      yield;
      this.notes.push('strike');
    },
  ],
])('a cycle can begin with %s', (_name, list) => {
  // One strike per tick: a cycle that ends begins again in the next tick, not in the same one.
  expect(new Weapon(list).run(3)).toEqual(['strike', 'strike', 'strike']);
});

test('a step that was cancelled, or has already ended, can’t end a later step', () => {
  const weapon = new Weapon(function* () {
    yield this.charge;
    this.notes.push('strike');
    yield this.charge;
    this.notes.push('end');
  });
  const { cycle, dones, notes } = weapon;
  weapon.run(1);
  cycle.restart();
  dones[0]!(); // before the next cycle has begun
  expect(weapon.run(1)).toEqual(['charge']);
  // The same method, `charge`, is running again, so an old `done` can't be told by its function;
  // it belongs to one run of the step.
  dones[0]!();
  expect(notes).toEqual([]);

  dones[1]!();
  // The second call comes when the second charge has already begun, and must not end it.
  dones[1]!();
  expect(notes.splice(0)).toEqual(['strike', 'charge']);
  dones[2]!();
  expect(notes).toEqual(['end']);
});

test('`restart` cancels a step or a wait, also from within the cycle', () => {
  const weapon = new Weapon(function* () {
    yield* wait(1);
    yield this.charge;
    yield* wait(1);
    this.notes.push('strike');
    // The generator runs on to its next `yield` after this call, but the function yielded there is
    // not executed.
    this.cycle.restart();
    yield () => this.notes.push('never');
  });
  const { cycle, dones } = weapon;
  weapon.run(1);
  cycle.restart(); // during the first wait
  // The wait starts from zero. Had it kept its first second, the charge would come in the first of
  // these two ticks.
  expect([weapon.run(1), weapon.run(1)]).toEqual([[], ['charge']]);
  cycle.restart(); // during the charge
  expect([cycle.currentStep, weapon.run(2)]).toEqual([null, ['charge']]);
  dones[1]!();
  expect(weapon.run(2)).toEqual(['strike']);
  expect(weapon.run(2)).toEqual(['charge']);
});

test.each<[string, (this: Weapon) => Steps]>([
  [
    'a step',
    function* () {
      yield this.charge;
      yield () => {
        throw Error('broken');
      };
    },
  ],
  [
    'the code between two steps',
    function* () {
      yield this.charge;
      throw Error('broken');
    },
  ],
])('if %s throws an error, the error is passed on, and the cycle begins again in the next tick', (_name, list) => {
  const weapon = new Weapon(list);
  for (const round of [0, 1]) {
    expect(weapon.run(1)).toEqual(['charge']);
    // The code after the charge runs inside `done`, so whoever calls `done` gets the error. The
    // second round shows that the cycle still works.
    expect(weapon.dones[round]).toThrow('broken');
  }
});

test('a wait calls `onTick` in each tick, and ends earlier or later if its time changes meanwhile', () => {
  let seconds = 9;
  const weapon = new Weapon(function* () {
    yield* wait(
      () => seconds,
      (dt) => this.notes.push(`hurt for ${dt} s`),
    );
    this.notes.push('end');
  });
  expect(weapon.run(2)).toEqual(['hurt for 1 s', 'hurt for 1 s']);
  // The time is read anew in each tick: in the third tick 3 s have passed, which is more than 2.
  // `onTick` is still called in that last tick.
  seconds = 2;
  expect(weapon.run(1)).toEqual(['hurt for 1 s', 'end']);
});
