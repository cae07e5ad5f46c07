import { ArticleComponent } from './article/article';
import { ArticleDisplayComponent } from './article/article-display';
import { CustomActivityIndicatorComponent } from './busy/activity-indicator';
import { CustomDropdownComponent } from './choices/dropdown';
import { CustomDropdownListComponent } from './choices/dropdown-list';
import { CustomLayerComponent } from './choices/layer';
import { SwitchSelectorComponent } from './choices/switch-selector';
import { ToolbarSelectorComponent } from './choices/toolbar-selector';
import { FocusDirective, IsRequiredDirective, OnInitDirective } from './extras/directives';
import { HeaderComponent } from './extras/header';
import { ImageViewerComponent } from './extras/image-viewer';
import { MemoryUsageComponent } from './extras/memory-usage';
import { NameEmailComponent } from './extras/name-email';
import { PopupComponent } from './extras/popup';
import { CustomCheckBoxComponent } from './fields/check-box';
import { CustomPressButtonComponent } from './fields/press-button';
import { CustomSliderComponent } from './fields/slider';
import { CustomSwitchComponent } from './fields/switch';
import { CustomTextfieldComponent } from './fields/text-field';
import { BatteryComponent } from './gauges/battery';
import { CircularProgressBarComponent } from './gauges/circular-progress-bar';
import { CustomGaugeComponent } from './gauges/gauge';
import { CustomProgressBarLinearComponent } from './gauges/progress-bar-linear';
import { StatusChipsComponent } from './status/status-chips';
import { CustomHeaderStepperComponent } from './stepper/header-stepper';
import { CustomHeaderTabsComponent } from './stepper/header-tabs';
import { CustomStepperComponent } from './stepper/stepper';
import { CustomCalendarComponent } from './time/calendar';
import { DateTimeComponent } from './time/date-time';
import { CustomTimePickerComponent } from './time/time-picker';

/** The whole kit, for the `imports` of a component that uses much of it. Others import the controls they place. */
export const DirectivesModule = [
  ArticleComponent,
  ArticleDisplayComponent,
  BatteryComponent,
  CircularProgressBarComponent,
  CustomActivityIndicatorComponent,
  CustomCalendarComponent,
  CustomCheckBoxComponent,
  CustomDropdownComponent,
  CustomDropdownListComponent,
  CustomGaugeComponent,
  CustomHeaderStepperComponent,
  CustomHeaderTabsComponent,
  CustomLayerComponent,
  CustomPressButtonComponent,
  CustomProgressBarLinearComponent,
  CustomSliderComponent,
  CustomStepperComponent,
  CustomSwitchComponent,
  CustomTextfieldComponent,
  CustomTimePickerComponent,
  DateTimeComponent,
  HeaderComponent,
  ImageViewerComponent,
  MemoryUsageComponent,
  NameEmailComponent,
  PopupComponent,
  StatusChipsComponent,
  SwitchSelectorComponent,
  ToolbarSelectorComponent,
  FocusDirective,
  IsRequiredDirective,
  OnInitDirective,
] as const;
