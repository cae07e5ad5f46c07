/*
 * Opens modals from buttons and shows below each group what its last finished modal returned. A
 * tap runs open(), which signs in if there is no token, then calls the chosen opener and waits for
 * the modal's promise. The result goes into told under the group's caption, and the template hands
 * it back to the Sample with that caption. The captions therefore link the buttons, the results
 * and the tracking of the loop, and must differ from each other. Hosted is a small component of
 * its own, used as the content of one of the modals.
 */
import { Component, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { AuthenticationService } from '@app/cloud';
import { ApplicationContext, StorageService } from '@app/core';
import { DateTimeUtils, LanguageUtils, ToolbarActions, ToolbarIcon } from '@app/model';
import { TapDirective } from '@app/platform';
import type { ModalContent } from '../modals/models';
import { ModalOpener } from '../modals/opener';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { Sample } from './sample';

/**
 * Content for the modal that is built around a component. The toolbar passes its action on without
 * a payload, while the button sends Close together with 100, so the two ways out can be told apart
 * by the result.
 */
@Component({
  selector: 'app-hosted',
  imports: [AppToolbarComponent, TapDirective],
  template: `
    <app-toolbar
      [isLocal]="true"
      PageTitle="Hosted"
      [currentActionIcon]="ToolbarIcon.close"
      (ActionIconEvent)="Actions.next({ action: $event })"
    />
    <div class="actions">
      <button
        type="button"
        class="button"
        (appTap)="Actions.next({ action: ToolbarActions.Close, payload: 100 })"
      >
        Close with 100
      </button>
    </div>
  `,
})
class Hosted implements ModalContent {
  /**
   * Public, unlike the two fields below, because the code that gets the instance from
   * openContent's callback has to reach it.
   */
  readonly Actions = new Subject<{ action: ToolbarActions; payload?: unknown }>();
  /**
   * A template sees the members of its class and not the imports of its file, so both enums are
   * repeated as fields.
   */
  protected readonly ToolbarActions = ToolbarActions;
  protected readonly ToolbarIcon = ToolbarIcon;
}

/**
 * Long enough to wrap on a narrow screen. It serves as a text, as a title and as an entry of a
 * list, so one string tries out all three places.
 */
const long =
  'Die Bodenhaftung der Antriebsräder ist auf der Übungswiese hinter dem Clubhaus unzureichend.';

/**
 * The button hands state.open over as a function and doesn't call it; open() does that after the
 * sign-in. State names are the keys of the inner loop, so they must differ within a group.
 */
@Component({
  selector: 'app-modals-section',
  imports: [Sample, TapDirective],
  template: `
    @for (group of groups; track group.caption) {
      <app-sample
        [id]="group.id ?? ''"
        [caption]="group.caption"
        [told]="told().get(group.caption)"
      >
        @for (state of group.states; track state.name) {
          <button
            type="button"
            class="button button--outline"
            (appTap)="open(group.caption, state.open)"
          >
            {{ state.name }}
          </button>
        }
      </app-sample>
    }
  `,
  styles: `
    .button {
      margin: 0 var(--space-2) var(--space-2) 0;
    }
  `,
})
export class ModalsSection {
  private readonly opener = inject(ModalOpener);
  private readonly storage = inject(StorageService);
  private readonly authentication = inject(AuthenticationService);
  /**
   * The object is fetched once, but HasToken is read from it at each opening, so a token that
   * arrives later on this object is noticed.
   */
  private readonly session = inject(ApplicationContext).sessionInfo;
  /**
   * A caption without an entry gives undefined, for which Sample shows no output. A caption with
   * null shows "null".
   */
  protected readonly told = signal(new Map<string, unknown>());

  /**
   * Fixed when the section is created, so a page left open past midnight keeps its old day. "Last
   * week" starts 6 days before it and runs to its end, which makes 7 days with both ends counted.
   */
  private readonly today = DateTimeUtils.Now.startOf('day');
  private readonly zones = DateTimeUtils.TZList;
  /** This gallery under its other name is a page of another server. */
  private readonly elsewhere = `${location.origin.replace('localhost', '127.0.0.1')}/gallery/battery`;
  private readonly french = LanguageUtils.GetLanguageInfosByIso('fra');

  /**
   * Building this list opens nothing: the calls sit in callbacks that run on a tap and read the
   * fields then. The callback given to openContent creates Hosted in the container it receives and
   * returns the instance, which is how the modal gets at Actions.
   */
  protected readonly groups = [
    {
      caption: 'Article viewer',
      states: [
        this.state('Article', () => this.opener.openArticle({ articleId: 'DocumentationRoot' })),
        this.state('Article with actions', () =>
          this.opener.openArticle(
            { articleId: 'StandardUserHelpMobile', actions: ['Ok', 'Später lesen'] },
            { cancelable: false },
          ),
        ),
        this.state('Unknown article', () => this.opener.openArticle({ articleId: 'Nothing' })),
        this.state('Text', () =>
          this.opener.openArticle({ title: 'Alarm Details', textContent: long }),
        ),
        this.state('Both', () =>
          this.opener.openArticle({ articleId: 'Alarm-Blades', title: long, textContent: long }),
        ),
      ],
    },
    {
      caption: 'List picker',
      states: [
        this.state('Time zone', () =>
          this.opener.openListPicker({
            title: 'Time zone',
            items: this.zones,
            selected: 'Europe/Brussels',
          }),
        ),
        this.state('Long texts', () =>
          this.opener.openListPicker({
            title: 'Roboterversion bearbeiten',
            belowTitle: 'Erwartete Version nach dem Neustart',
            items: ['Keine Aktualisierung', long, 'Gruppe'],
            index: 1,
          }),
        ),
        this.state('Wheel', () =>
          this.opener.openListPicker({
            title: 'Version',
            display: 'PICKER',
            items: ['5.1', '5.2', '5.3', '5.4'],
          }),
        ),
      ],
    },
    {
      caption: 'Language picker',
      states: [this.state('French', () => this.opener.openLanguagePicker(this.french))],
    },
    {
      caption: 'Day range',
      states: [
        this.state('Last week', () =>
          this.opener.openDaySelector({
            minDateFrom: this.today.subtract(3, 'month'),
            dateFrom: this.today.subtract(6, 'day'),
            dateTo: this.today.endOf('day'),
            maxDateTo: this.today.endOf('day'),
          }),
        ),
        this.state('Any range', () => this.opener.openDaySelector({})),
      ],
    },
    {
      caption: 'Password',
      states: [this.state('Change', () => this.opener.openPasswordChange())],
    },
    {
      caption: 'Web page',
      id: 'outside',
      states: [
        this.state('Page', () => this.opener.openWebPage({ url: this.elsewhere })),
        this.state('No page', () => this.opener.openWebPage({ url: 'javascript:alert(1)' })),
      ],
    },
    {
      caption: 'Modal around a component',
      states: [
        this.state('Open', () =>
          this.opener.openContent((container) => container.createComponent(Hosted).instance),
        ),
        this.state('A page', () =>
          this.opener.open(
            null,
            () => import('../modals/modal-root').then((m) => m.ModalRootComponent),
            { context: { routerPath: 'unavailable' } },
          ),
        ),
      ],
    },
  ];

  /**
   * Stays pending as long as the modal's promise does. If signing in or opening fails, told keeps
   * what it had for this caption.
   */
  protected async open(caption: string, open: () => Promise<unknown>): Promise<void> {
    await this.signIn();
    const result = await open();
    // A new Map is needed because a signal compares by identity and wouldn't report a change
    // inside the old one. A modal that ends with undefined is stored as null, so that it differs
    // from one that hasn't ended yet.
    this.told.update((told) => new Map(told).set(caption, result ?? null));
  }

  /** The cloud shows its articles to those who have signed in. */
  private async signIn(): Promise<void> {
    // With a token there is nothing to do, so later taps go straight to the modal.
    if (this.session.HasToken) return;
    const secrets = { email: 'owner@example.com', password: 'robots', deviceFootprint: 'gallery' };
    // The property names are also the keys in the storage, so renaming one changes where its text
    // is put.
    for (const [key, text] of Object.entries(secrets)) {
      void this.storage.setSecureString(key, text);
    }
    // Awaited so that the modal opens after the attempt has ended. Its result isn't looked at:
    // open() goes on unless the promise is rejected.
    await this.authentication.AutoReLogin();
  }

  /**
   * Typing the callback as a promise of unknown lets modals with different results stand in one
   * list.
   */
  private state(name: string, open: () => Promise<unknown>) {
    return { name, open };
  }
}
