/*
 * Turns the settings of the capture and of the driving into switches and sliders for a dialog. The
 * getters build their lists anew at each read, so value and isOn are those of that moment, and set
 * carries a change back at once. Switches go through methods of Capture, while sliders assign
 * straight to its settings object or to Driving. No draft is held here, so dismissing neither
 * applies nor undoes anything.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Output } from '@angular/core';
import {
  CustomSliderComponent,
  CustomSwitchComponent,
  FocusDirective,
  SwitchSelectorComponent,
} from '@app/controls';
import { ApplicationContext, text } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import { ToolbarIcon } from '@app/model';
import { Driving } from '../driving/driving';
import { Capture } from './capture';

interface Slider {
  label: string;
  value: number;
  unit: string;
  min: number;
  max: number;
  step: number;
  isLocked?: boolean;
  set: (value: number) => void;
}

/**
 * Puts the common prefix before a key: 'parameters.title' becomes
 * robot.direct.link.discovery.map.parameters.title. The joystick texts lie outside this prefix and
 * call text directly.
 */
const label = (name: string, english: string) =>
  text(`robot.direct.link.discovery.map.${name}`, english);

/** How the map behaves, how points are recorded, and how often the stick speaks. */
@Component({
  selector: 'remote-parameters-dialog',
  imports: [
    AppToolbarComponent,
    CustomSliderComponent,
    CustomSwitchComponent,
    FocusDirective,
    NgTemplateOutlet,
    SwitchSelectorComponent,
  ],
  templateUrl: './parameters-dialog.html',
  styleUrls: ['../dialog.scss', './parameters-dialog.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '(keydown.escape)': 'Dismiss.emit()' },
})
export class ParametersDialog {
  @Output() readonly Dismiss = new EventEmitter<void>();

  protected readonly icons = [ToolbarIcon.close];
  protected readonly capture = inject(Capture);
  /**
   * Has to stay below capture, since field initialisers run in order. The reference is taken once,
   * and the sliders write into that same object.
   */
  protected readonly settings = this.capture.settings;
  protected readonly isRD = inject(ApplicationContext).sessionInfo.hasRole('RD');
  protected readonly title = text('robot.direct.link.remote.parameters.title', 'Remote Parameters');
  protected readonly mapTitle = label('parameters.title', 'Map Settings');
  protected readonly autoTitle = label('auto.capture.parameters.title', 'Auto Capture Settings');
  protected readonly filterTitle = label('filter.parameters.title', 'Filter Settings');
  protected readonly joystickTitle = text(
    'robot.direct.link.joystick.parameters.title',
    'Joystick Settings',
  );
  private readonly driving = inject(Driving);

  protected get switches() {
    const { capture, settings, isRD } = this;
    const all = [
      {
        label: label('parameters.fixed.navigation', 'Fixed Navigation'),
        isOn: settings.NavigationIsFixed,
        set: (on: boolean) => capture.onChangeNavigationMode(on),
      },
      {
        label: label('parameters.tiles.loading.mode', 'Load Map Tiles'),
        isOn: settings.MapTilesAreLoaded,
        set: (on: boolean) => capture.onChangeMapLoadTilesMode(on),
      },
      {
        label: label('parameters.auto.capture', 'Auto Capture'),
        isOn: settings.AutoCaptureMode,
        set: (on: boolean) => capture.onChangeCaptureMode(on),
      },
      {
        label: label('parameters.animation.enabled', 'Map Animations'),
        isOn: settings.MapAnimationsEnabled,
        set: (on: boolean) => capture.onChangeMapAnimation(on),
      },
    ];
    // Without the role RD only the first entry is left, Fixed Navigation, so the order of the list
    // decides what everybody gets.
    return isRD ? all : all.slice(0, 1);
  }

  /**
   * Recording reads this anew when it weighs a point, and isWorthPoint divides 100 by it: the
   * wanted distance at 1 is a hundred times that at 100. The minimum of 1 keeps the divisor from
   * zero.
   */
  protected get sensitivity(): Slider[] {
    const { settings } = this;
    return [
      {
        label: label('auto.capture.sensitivity', 'Sensitivity'),
        value: settings.AutoCaptureSnapIntervalSensitivity,
        ...{ unit: '%', min: 1, max: 100, step: 1 },
        set: (value) => (settings.AutoCaptureSnapIntervalSensitivity = value),
      },
    ];
  }

  /**
   * Both are locked until isAdvanced is set. DistanceMinBetweenPoints is also the step to which
   * isWorthPoint rounds and the least that it accepts: at 0.2, a move of 0.09 m rounds to 0 and
   * takes no point.
   */
  protected get distances(): Slider[] {
    const { filter, isAdvanced } = this.settings;
    const isLocked = !isAdvanced;
    return [
      {
        label: label('filter.DistanceMaxToBorder', 'Distance Max To Border'),
        value: filter.DistanceMaxToBorder,
        ...{ unit: '', min: 0.01, max: 0.2, step: 0.01, isLocked },
        set: (value) => (filter.DistanceMaxToBorder = value),
      },
      {
        label: label('filter.DistanceMinBetweenPoints', 'Distance Min Between Points'),
        value: filter.DistanceMinBetweenPoints,
        ...{ unit: '', min: 0.01, max: 2.5, step: 0.01, isLocked },
        set: (value) => (filter.DistanceMinBetweenPoints = value),
      },
    ];
  }

  /**
   * The rate belongs to Driving and not to the settings of the capture, so it is read and assigned
   * there.
   */
  protected get rate(): Slider[] {
    const { driving } = this;
    return [
      {
        label: text('robot.direct.link.joystick.output.rate', 'Refresh Speed'),
        value: driving.JoystickOutputRate,
        ...{ unit: 'ms', min: 50, max: 500, step: 5 },
        set: (value) => (driving.JoystickOutputRate = value),
      },
    ];
  }
}
