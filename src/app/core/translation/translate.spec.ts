/*
 * Pins down how a key becomes a text: the order of the fallbacks, the letter case, the parameters
 * and what reaches the page. The tests put small tables straight into the static store, from which
 * `Translate` reads. The directive and the pipe are then checked in a rendered component.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslationPipe } from './pipe';
import { TranslationStoreService, type TranslationTable } from './store';
import { TranslationDirective } from './translate';

describe('texts', () => {
  // The store is static and outlives a test; the one without a table needs it to be null again.
  afterEach(() => (TranslationStoreService.TranslationValues = null));

  // Two keys differ in case alone, and their order counts: "global.ok" matches neither exactly and
  // gets the first, "Ok".
  const table = {
    'Global.Ok': 'Ok',
    'GLOBAL.OK': 'OK!',
    'two.places': 'A {0} and {0}',
    empty: '',
    bare: '{0}',
  };

  // An empty text counts as missing. "$&" has to arrive as typed, though `replace` would read it
  // as a pattern, and "constructor" must not find what each object inherits.
  it.each([
    ['', undefined, undefined, 'Missing translation key param!'],
    ['global.ok', undefined, undefined, 'Ok'],
    ['GLOBAL.OK', undefined, undefined, 'OK!'],
    ['two.places', 'x', undefined, 'A x and {0}'],
    ['two.places', '$&', undefined, 'A $& and {0}'],
    ['empty', ['x'], 'Hello {0}', 'Hello x'],
    ['empty', undefined, undefined, 'empty'],
    ['constructor', undefined, undefined, 'constructor'],
  ])('finds "%s"', (key, params, defaultText, text) => {
    TranslationStoreService.TranslationValues = table;
    expect(TranslationDirective.Translate(key, params, defaultText)).toBe(text);
  });

  it('falls back to the default, then to the key, before a table is there', () => {
    expect(TranslationDirective.Translate('a.b', ['x'], 'Hello {0}')).toBe('Hello x');
    expect(TranslationDirective.Translate('a.b')).toBe('a.b');
  });

  // The index in lower case belongs to one table object, so a new object gets a new index.
  it('follows a table that replaces another', () => {
    TranslationStoreService.TranslationValues = { 'A.B': 'yes' };
    expect(TranslationDirective.Translate('a.b')).toBe('yes');
    TranslationStoreService.TranslationValues = { 'A.B': 'oui' };
    expect(TranslationDirective.Translate('a.b')).toBe('oui');
  });

  it('reads through a table once, however many texts it lacks', () => {
    // Listing the entries of the table calls `ownKeys`, while looking up a single key doesn't. One
    // call for three keys thus proves that the index is reused.
    const ownKeys = vi.fn(Reflect.ownKeys);
    TranslationStoreService.TranslationValues = new Proxy<TranslationTable>(
      { ...table },
      { ownKeys },
    );
    for (const key of ['a', 'b', 'global.ok']) TranslationDirective.Translate(key);
    expect(ownKeys).toHaveBeenCalledOnce();
  });

  // The list with an empty text turns "{0}" into "", for which the pipe puts "[bare]".
  it('shows a key in brackets when its text comes out empty, and markup as text', () => {
    @Component({
      imports: [TranslationDirective, TranslationPipe],
      template: `<b>{{ 'bare' | tr: [''] }}</b
        ><i tr="bare" [parameters]="['<img>']"></i>`,
    })
    class Screen {}
    TranslationStoreService.TranslationValues = table;
    const fixture = TestBed.createComponent(Screen);
    fixture.detectChanges();
    expect(fixture.nativeElement.querySelector('b').textContent).toBe('[bare]');
    expect(fixture.nativeElement.querySelector('i').innerHTML).toBe('&lt;img&gt;');
  });
});
