/*
 * Shows the text field empty, clearable, secure, with an error and locked. Two fields are bound
 * both ways to signals; the others have fixed inputs.
 */
import { Component, signal } from '@angular/core';
import { CustomTextfieldComponent } from '../fields/text-field';
import { Sample } from './sample';

/**
 * The error is a constant and isn't worked out from the value, so it stays while someone types.
 */
@Component({
  selector: 'app-text-field-section',
  imports: [CustomTextfieldComponent, Sample],
  template: `
    <app-sample caption="Empty, and with a text to clear" id="texts" [told]="text()">
      <custom-textfield hint="Name" />
      <custom-textfield hint="Search" [clearBtn]="true" [(value)]="text" />
    </app-sample>
    <app-sample caption="Password">
      <custom-textfield hint="Password" [secure]="true" [(value)]="password" />
    </app-sample>
    <app-sample caption="With an error">
      <custom-textfield
        hint="E-Mail-Adresse der Ansprechpartnerin"
        error="Bitte geben Sie eine gültige E-Mail-Adresse ein, an die wir die Bestätigung senden können!"
        keyboardType="email"
        value="anna.schwarzenberger-hohenstein@"
      />
    </app-sample>
    <app-sample caption="Locked" id="locked">
      <custom-textfield
        hint="Serial number"
        value="TEVL000123"
        [clearBtn]="true"
        [disabled]="true"
      />
    </app-sample>
  `,
  styles: 'custom-textfield + custom-textfield { margin-top: var(--space-4); }',
})
export class TextFieldSection {
  /**
   * Follows the field and is printed as JSON, so a cleared field shows a pair of quotes and not an
   * empty place.
   */
  readonly text = signal('North lawn');
  /**
   * Not handed to Sample, so what is typed here isn't printed.
   */
  readonly password = signal('robots');
}
