/*
 * Shows the toolbar with icons and a menu, with titles that are too long, and beside a list. The
 * first sample prints its events; the other two are about layout.
 */
import { Component, signal } from '@angular/core';
import { ToolbarIcon } from '@app/model';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { Sample } from './sample';

/**
 * 65 characters; the line below the title joins it twice, for 132.
 */
const long = 'Übungswiese hinter dem Clubhaus des Golfplatzes Hohenstein am See';

@Component({
  selector: 'app-toolbar-section',
  imports: [AppToolbarComponent, Sample],
  template: `
    <app-sample caption="With icons and a menu" id="toolbar" [told]="told()">
      <app-toolbar
        PageTitle="Robots"
        PageSubTitle="Area 1"
        [isLocal]="true"
        [currentMainIcon]="ToolbarIcon.menu"
        [currentActionIcons]="[ToolbarIcon.refresh]"
        [currentActionIcon]="ToolbarIcon.settings"
        [menuItems]="['Sort', 'Group']"
        (NavigationIconEvent)="told.set($event)"
        (ActionIconEvent)="told.set($event)"
        (OverflowMenuEvent)="told.set($event)"
      />
    </app-sample>
    <app-sample caption="Long titles" id="long-titles">
      <app-toolbar
        [isLocal]="true"
        [PageTitle]="long"
        [BelowTitle]="long + ', ' + long"
        [currentActionIcon]="ToolbarIcon.close"
      />
    </app-sample>
    <app-sample caption="Long title that wraps; beside a list">
      <app-toolbar
        [isLocal]="true"
        [isMasterDetailMode]="true"
        [PageTitle]="long"
        [PageTitleWrap]="true"
        [currentMainIcon]="ToolbarIcon.arrow_back"
      />
    </app-sample>
  `,
})
export class ToolbarSection {
  /**
   * The template can't reach imports or constants of the file, so this and the text are repeated
   * as fields.
   */
  protected readonly ToolbarIcon = ToolbarIcon;
  protected readonly long = long;
  /**
   * Shared by three events, the latest replacing the one before. Choosing the same thing twice
   * therefore looks like choosing it once.
   */
  protected readonly told = signal<unknown>(undefined);
}
