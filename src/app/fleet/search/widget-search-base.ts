import { computed, Directive, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  FeaturesProfilesService,
  FleetDashboardService,
  type FleetListView,
  FleetWorkerService,
  type SearchOption,
} from '@app/cloud';
import { AppBaseService, type BusMessage, whileShown } from '@app/core';
import { ClaimKeys, RoleId } from '@app/model';
import { WidgetBaseComponent } from '../widgets/widget-base';
import { criteriaOf, withCriterion, withoutCriterion } from './criteria';
import { type SearchMenus, searchMenus } from './menus';

/**
 * What the search of the fleet knows and does, without its looks. It keeps no criteria of its own: each action asks the
 * fleet for a new view, and the view says what is in force.
 */
@Directive()
export abstract class WidgetSearchBaseComponent extends WidgetBaseComponent {
  /** The view that the list shows. */
  readonly currentWrapper = input<FleetListView>(FleetWorkerService.initValue);

  protected readonly fleet = inject(FleetDashboardService);
  private readonly profiles = inject(FeaturesProfilesService);

  private readonly counts = whileShown(this.profiles.FeaturesProfilesStatusBS, null);
  private readonly renewed = signal(0);
  /** None before the fleet is there. */
  protected readonly menus = computed<SearchMenus | null>(() => {
    this.renewed();
    if (!this.counts()) return null;
    return searchMenus({
      isStaff: this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD]),
      canSeeUnits: this.verifyClaim(ClaimKeys.CanSeeNexilInformation),
      canAdministrate: this.verifyClaim(ClaimKeys.CanSeeAdminMenu),
      fleetSize: this.fleet.getTotalFleetLength(),
      onlyOfflineRobots: this.profiles.IsOnlyOfflineRobots(),
    });
  });
  protected readonly displaySortOptions = computed<SearchOption[]>(() => {
    const menus = this.menus();
    return menus ? criteriaOf(this.currentWrapper(), menus.definitions) : [];
  });
  protected readonly sortAsc = computed(() => this.currentWrapper().sortOrder === 'ASC');

  constructor() {
    super();
    AppBaseService.message
      .pipe(takeUntilDestroyed())
      .subscribe((message) => this.onBusMessage(message));
  }

  /** Shows the criteria that are in force. */
  protected abstract showLabels(): void;

  /** The texts and the rights may be others now. */
  setMenusContent(): void {
    this.renewed.update((times) => times + 1);
  }

  private onBusMessage({ target, action, payload }: BusMessage): void {
    const menus = this.menus();
    if (!menus) return;
    // The texts were made in the language before.
    if (target === 'translations' && action === 'reload') this.setMenusContent();
    if (target !== 'widget-search' || action !== 'onFilterBy' || !payload) return;
    const { definitions } = menus;
    const option = definitions.searchByString(definitions.getAllFilterByArray(), payload);
    const { filterBy } = this.currentWrapper();
    // What is in force already may let other robots pass by now.
    if (option && !withCriterion(filterBy, option)) this.fleet.onFilterBy(filterBy);
    else this.onFilterBy(option);
  }

  /** Without a filter the robots pass them all. */
  onFilterBy(option?: SearchOption | null): void {
    const filters = option ? withCriterion(this.currentWrapper().filterBy, option) : [];
    if (filters) this.fleet.onFilterBy(filters);
    this.showLabels();
  }

  onFilterByValue(option?: SearchOption | null): void {
    const filters = option ? withCriterion(this.currentWrapper().filterByValue, option) : [];
    if (filters) this.fleet.onFilterByValue(filters);
    this.showLabels();
  }

  /** Without a key the list has its usual order. */
  onSortBy(option = this.menus()?.sortBy.find((known) => known.default)): void {
    this.fleet.onSortBy(option?.type ?? '');
    this.showLabels();
  }

  onGroupBy(option?: SearchOption): void {
    this.fleet.onGroupBy(option?.type ?? '');
    this.showLabels();
  }

  onSortOrder(): void {
    this.fleet.onSortOrder(this.sortAsc() ? 'DESC' : 'ASC');
  }

  removeSortOptions(chip: SearchOption): void {
    const { filterBy, filterByValue, searches } = this.currentWrapper();
    switch (chip.from) {
      case 'filter':
        return this.fleet.onFilterBy(withoutCriterion(filterBy, chip));
      case 'filterByValue':
        return this.fleet.onFilterByValue(withoutCriterion(filterByValue, chip));
      case 'filterBySearch':
        return this.fleet.onSearchValues(searches.filter((word) => word !== chip.value));
      case 'sort':
        return this.onSortBy();
      case 'group':
        return this.onGroupBy();
    }
  }

  /** Shows the group of `index`; there is none before the first and after the last. */
  onGroupIndex(index: number): void {
    const { groupBy, amountOfGroupBy } = this.currentWrapper();
    if (index >= 0 && index < amountOfGroupBy) this.fleet.onGroupBy(groupBy, index);
  }

  /** The robots that have a value in common with one that a screen shows. */
  onFilterByProvidedValue({ type, value }: { type: string; value: string | number }): void {
    const definitions = this.menus()?.definitions;
    const { groupBy, groupByItems } = this.currentWrapper();
    if (groupBy === type) {
      this.onGroupIndex(groupByItems.findIndex(({ label }) => label === value));
    } else if (definitions) {
      const option: SearchOption = { from: 'filterByValue', type, value, label: String(value) };
      const known = definitions.getAllFilterByValuesArray();
      this.onFilterByValue(definitions.searchBySearchOption(known, option));
    }
  }
}
