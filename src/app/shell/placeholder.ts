/*
 * Fills a page with a toolbar, a leaf and the parameters of its address. The title comes from
 * nameOfPage, which reads the route's path through inject() and therefore works only during
 * construction, as in a field initializer. "robot-map/:serial" is cut at "/:", loses its hyphen
 * and becomes "Robot map".
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { AppToolbarComponent } from '@app/controls';
import { NsBaseComponent } from '@app/core';
import { ToolbarActions } from '@app/model';

/** "robot-map/:serial" is the robot map. */
export const nameOfPage = (): string =>
  inject(ActivatedRoute)
    .snapshot.routeConfig!.path!.split('/:')[0]
    .replaceAll('-', ' ')
    .replace(/^./, (letter) => letter.toUpperCase());

/** Stands where a screen is still to come. */
@Component({
  selector: 'app-placeholder',
  imports: [AppToolbarComponent],
  template: `
    <app-toolbar
      [isLocal]="true"
      [PageTitle]="name"
      [currentMainIcon]="ToolbarIcon.arrow_back"
      (NavigationIconEvent)="onToolbar($event)"
    />
    <main>
      <i class="fa fa-leaf" aria-hidden="true"></i>
      <p>{{ subject }}</p>
    </main>
  `,
  styles: `
    main {
      display: grid;
      flex: 1;
      align-content: center;
      justify-items: center;
      gap: var(--space-2);
    }
    i {
      color: var(--brand);
      font-size: 3rem;
    }
    p {
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Placeholder extends NsBaseComponent {
  protected readonly name = nameOfPage();
  /**
   * The values without their names, in one line: two are joined by a comma, and a route without
   * parameters gives an empty text.
   */
  protected readonly subject = Object.values(inject(ActivatedRoute).snapshot.params).join(', ');

  /** Every page that is shown hears it, and only this one is. */
  override onBackPressed(): void {
    this.rs.backToPreviousPage();
  }

  protected onToolbar(action: ToolbarActions): void {
    // The arrow goes the same way as the device's back button; other toolbar actions do nothing.
    if (action === ToolbarActions.GoBack) this.rs.backToPreviousPage();
  }
}
