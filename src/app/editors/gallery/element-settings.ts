/*
 * Offers a button for each element of the sample configurations and opens its settings in the real
 * dialog. A tap loads the configuration into the shared ConfigurationHandler, unless it is already
 * the one taken, and then waits for the dialog to close. The handler's data is saved before and
 * after, and the differences are shown next to the buttons. Since the handler is shared, loading
 * one configuration replaces the one edited before.
 */
import { Component, inject, signal } from '@angular/core';
import { configurationDocuments, unusualDocument } from '@fixtures/configuration';
import { ConfigurationHandler } from '@app/config-model';
import { differences, type Family, load, robotOf, save } from '@app/config-model/testing/loaded';
import { Sample } from '@app/controls/gallery/sample';
import { ApplicationContext } from '@app/core';
import { type DocumentTree, RobotUtils } from '@app/model';
import { TapDirective } from '@app/platform';
import type { EditedElement } from '../settings/model';
import { SettingsOpener } from '../settings/opener';
import { elementsOf } from '../testing/elements';

const documents = { ...configurationDocuments, Unusual: unusualDocument };
type Name = keyof typeof documents;

/**
 * The unusual document has no family of its own and is loaded as a Vantile; the other names are
 * families themselves.
 */
const familyOf = (name: Name): Family => (name === 'Unusual' ? 'Vantile' : name);

/**
 * Follows a dotted path such as 'A.b.c' one name at a time, and gives undefined as soon as a step
 * is missing, as for a value that was removed.
 */
const valueAt = (document: DocumentTree, path: string): unknown =>
  path.split('.').reduce<DocumentTree | undefined>((node, name) => node?.[name], document);

/** The settings of every element of the sample configurations. Changes stay until another configuration is opened. */
@Component({
  selector: 'app-element-settings-section',
  imports: [Sample, TapDirective],
  template: `
    <app-sample caption="Opened">
      <label><input #imperial type="checkbox" /> in imperial units</label>
      <label><input #staff type="checkbox" checked /> by staff</label>
      <label><input #locked type="checkbox" /> to look at</label>
    </app-sample>
    @for (name of names; track name) {
      <app-sample [caption]="name" [id]="name" [told]="told()[name]">
        @for (element of elements[name]; track $index) {
          <button
            type="button"
            class="button button--outline"
            (appTap)="open(name, $index, imperial.checked, staff.checked, !locked.checked)"
          >
            {{ element }}
          </button>
        }
      </app-sample>
    }
  `,
  styles: `
    .button,
    label {
      margin: 0 var(--space-2) var(--space-2) 0;
    }
  `,
})
export class ElementSettings {
  private readonly settings = inject(SettingsOpener);
  private readonly session = inject(ApplicationContext).sessionInfo;
  protected readonly names = Object.keys(documents) as Name[];
  /**
   * Needs names to be set first. These are the metric documents, and a button later hands over its
   * index, so elementsOf must keep the same order for both unit systems.
   */
  protected readonly elements = Object.fromEntries(
    this.names.map((name) => [name, this.load(name).map((element) => element.name)]),
  ) as Record<Name, string[]>;
  /** What would be saved differently afterwards. */
  protected readonly told = signal<Partial<Record<Name, object>>>({});

  private taken?: { key: string; elements: EditedElement[]; before: DocumentTree };

  protected async open(
    name: Name,
    index: number,
    isImperial: boolean,
    isStaff: boolean,
    editMode: boolean,
  ): Promise<void> {
    // Set before the dialog opens, so that it finds the chosen role.
    this.session.Roles = isStaff ? ['RD'] : ['StandardUser'];
    const robot = robotOf(familyOf(name));
    robot.ImagePath = `~/${RobotUtils.getRobotImageUri(RobotUtils.RobotToModel(robot))}`;
    const { elements, before } = this.take(name, isImperial);
    await this.settings.open({ robot, editMode, element: elements[index] });
    // Runs once the dialog is done, and compares with the state right after loading: a second
    // visit lists the earlier changes too.
    const after = save(ConfigurationHandler.GetInstance()).Data;
    const changes = differences(before, after).map((path) => `${path}: ${valueAt(after, path)}`);
    this.told.update((told) => ({ ...told, [name]: changes }));
  }

  private take(name: Name, isImperial: boolean) {
    const key = `${name} ${isImperial}`;
    // The same name and units keep the loaded elements with their edits. Ticking imperial turns
    // 'Unusual false' into 'Unusual true', which loads afresh and drops them.
    if (this.taken?.key !== key) {
      const elements = this.load(name, isImperial);
      this.taken = { key, elements, before: save(ConfigurationHandler.GetInstance()).Data };
    }
    return this.taken;
  }

  private load(name: Name, isImperial = false) {
    const document = documents[name]({ units: isImperial ? 'Imperial' : 'Metric' });
    return elementsOf(load(familyOf(name), document).config);
  }
}
