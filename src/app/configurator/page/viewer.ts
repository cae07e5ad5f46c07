/*
 * Shows the current configuration as indented JSON in a modal, with the values of credential
 * fields masked. The text is built once, while the component is created, from the document that
 * the shared ConfigurationHandler makes of its present data; later edits don't reach it.
 */
import { Component } from '@angular/core';
import { ConfigurationHandler } from '@app/config-model';
import { AppToolbarComponent, ModalComponent } from '@app/controls';
import { credentials, text } from '@app/core';
import { ModalKey } from '@app/model';

const hidden: readonly string[] = credentials;

/** For staff: the document as it would be saved now, without what opens the robot. */
@Component({
  selector: 'config-viewer',
  imports: [AppToolbarComponent],
  template: `
    <app-toolbar
      [isLocal]="true"
      [PageTitle]="PageTitle"
      [BelowTitle]="BelowTitle"
      [currentActionIcon]="ToolbarIcon.close"
      (ActionIconEvent)="setIconActions($event)"
    />
    <div class="scroller" role="region" tabindex="0" [attr.aria-label]="PageTitle">
      @if (ConfigDataContent) {
        <pre>{{ ConfigDataContent }}</pre>
      }
    </div>
  `,
  styles: `
    :host {
      background: var(--card);
    }

    .scroller {
      flex: 1;
      min-height: 0;
      overflow: auto;
    }

    pre {
      padding: var(--space-4) var(--space-4) calc(24px + var(--ion-safe-area-bottom, 0px));
      margin: 0;
      font-size: var(--text-s);
      white-space: pre-wrap;
      overflow-wrap: anywhere;
      user-select: text;
    }
  `,
})
export class ConfigViewerComponent extends ModalComponent<object, never> {
  protected readonly key = ModalKey.ConfiguratorJsonViewerComponent;
  protected readonly PageTitle = text(
    'configurator.json.viewer.title',
    'Current JSON Configuration',
  );
  /**
   * Must stand above BelowTitle and ConfigDataContent: fields are initialised in order, and both
   * use it.
   */
  private readonly handler = ConfigurationHandler.GetInstance();
  protected readonly BelowTitle = this.handler.GetRobot()?.CleanedName ?? null;
  /** Taken once. A document that can't be built leaves the page empty. */
  protected readonly ConfigDataContent = this.read();

  private read(): string | null {
    const document = this.handler.GetConfig(this.handler.GetConfigData())?.Data;
    if (!document) return null;
    // The replacer sees properties at any depth, so a listed name is masked wherever it stands,
    // and an object or array under it is replaced as a whole. Other values pass unchanged.
    return JSON.stringify(document, (name, value) => (hidden.includes(name) ? '***' : value), 2);
  }
}
