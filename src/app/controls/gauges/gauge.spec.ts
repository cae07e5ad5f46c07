/*
 * Renders the gauge in a TestBed and reads what it leaves in the DOM: the classes of the level and
 * the text of the speed. The tests make their gauge through `create`, whose `set` also changes
 * inputs later on the same fixture.
 */
import { TestBed } from '@angular/core/testing';
import { UnitSystem } from '@app/model';
import { CustomGaugeComponent } from './gauge';

describe('gauge', () => {
  function create(inputs: Record<string, unknown>) {
    const fixture = TestBed.createComponent(CustomGaugeComponent);
    const set = (changes: Record<string, unknown>) => {
      for (const [name, value] of Object.entries(changes)) {
        fixture.componentRef.setInput(name, value);
      }
      fixture.detectChanges();
      // The text of the speed is written by an effect after rendering, not by the template, so the
      // application gets its tick besides the fixture.
      TestBed.tick();
    };
    set(inputs);
    return { set, find: (part: string) => fixture.nativeElement.querySelector(part) as Element };
  }

  it.each([
    [{ Amount: 0 }, 'level-cold'],
    [{ Amount: 5 }, 'blink level-cold'],
    [{ Amount: 60.5 }, 'level-lukewarm'],
    [{ Amount: 90 }, 'level-hot'],
    [{ Amount: 90.5 }, 'level-burning'],
    [{ Amount: -1 }, ''],
    [{ GaugeMode: 'Speed', Max: 0.2, Amount: 0.05 }, 'speed-low'],
    [{ GaugeMode: 'Speed', Max: 0.2, Amount: 0.1 }, 'speed-normal'],
    [{ GaugeMode: 'Speed', Max: 0.2, Amount: 0.15 }, 'speed-high'],
  ])('marks %o as "%s", and nothing more leaves it so', (inputs, band) => {
    // Bands go by percent of the range: 0.05 of 0.2 is 25 and low, 0.1 is 50 and normal, 0.15 is
    // 75 and high.
    const { find, set } = create(inputs);
    const marks = () =>
      [...find('.level').classList].filter((name) => /^(level|speed)-(?!radius)|blink/.test(name));
    expect(marks().join(' ')).toBe(band);
    // Null is no zero: the value before it has to stay.
    set({ Amount: null });
    expect(marks().join(' ')).toBe(band);
  });

  it('writes the speed in a unit that comes later, also while the robot stands', () => {
    const { find, set } = create({ GaugeMode: 'SpeedGrid', Amount: 0 });
    expect(find('.speed span').textContent).toBe('0.0');
    // The level stays 0 here, so only the change of the unit can cause the new text.
    set({ SpeedUnit: UnitSystem.Imperial });
    expect(find('.speed span').textContent).toBe('0.00');
  });
});
