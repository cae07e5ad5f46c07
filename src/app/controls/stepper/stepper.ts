import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  type ElementRef,
  inject,
  input,
  model,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { text } from '@app/core';
import { Animations, TapDirective } from '@app/platform';
import { Gone } from '../gone';
import { CustomHeaderStepperComponent } from './header-stepper';
import { CustomHeaderTabsComponent } from './header-tabs';
import type { StepItem } from './step-item';

/**
 * Shows one of the host's own elements at a time and the steps above them. An element inside a slide with the id
 * "Title" gives its text to the step.
 */
@Component({
  selector: 'custom-stepper',
  imports: [
    CustomHeaderStepperComponent,
    CustomHeaderTabsComponent,
    Gone,
    NgTemplateOutlet,
    TapDirective,
  ],
  templateUrl: './stepper.html',
  styleUrl: './stepper.scss',
  // The slides belong to the host.
  encapsulation: ViewEncapsulation.None,
  host: { '[class]': '"custom-stepper header-" + StepperHeaderPosition()' },
})
export class CustomStepperComponent {
  readonly StepperItems = input<StepItem[] | null>(null);
  readonly StepperHeader = input(true);
  readonly StepperHeaderType = input<string>('stepper');
  readonly StepperHeaderPosition = input<'top' | 'bottom' | 'left' | 'right'>('top');
  readonly ArrowButtons = input(true);
  /** Goes round instead of ending. */
  readonly Infinite = input(false);
  /** The place of the slide that is shown. */
  readonly Slide = model(0);
  readonly StepperHeaderMargin = input(24);

  private readonly animations = inject(Animations);
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('slides');
  private slides: HTMLElement[] = [];
  protected readonly items = signal<StepItem[]>([]);

  constructor() {
    afterNextRender(() => this.collect());
  }

  /** Forward is "left", where the slides go. A slide can be asked for by its place or its id ("slide2"). */
  slideTo(direction = 'left', animated = true, place?: number | null, id?: string | null): void {
    const { slides } = this;
    const step = { left: 1, right: -1 }[direction];
    const from = this.Slide();
    if (!step || !slides.length) return;
    const next = this.Infinite()
      ? (from + step + slides.length) % slides.length
      : Math.max(0, Math.min(from + step, slides.length - 1));
    if (next === from) return;
    const to = id ? slides.findIndex((slide) => slide.id === id) : (place ?? next);
    if (!slides[to] || to === from) return;
    this.Slide.set(to);
    this.move(slides[from], slides[to], step, animated);
  }

  slideToIndex(place: number, animated = true): void {
    this.slideTo(place >= this.Slide() ? 'left' : 'right', animated, place);
  }

  /** An arrow is called after the step that it leads to, where that has a name. */
  protected nameOf(place: number): string {
    const { length } = this.items();
    const way =
      place < this.Slide()
        ? text('global.buttons.previous', 'Previous')
        : text('global.buttons.next', 'Next');
    return this.items()[(place + length) % length].Title || way;
  }

  private collect(): void {
    this.slides = [...this.container().nativeElement.children] as HTMLElement[];
    const own = this.slides.map((slide, index) => {
      const item = { Layout: slide, Title: take(slide, 'Title'), IconPath: take(slide, 'Icon') };
      slide.id = `slide${index}`;
      slide.inert = index !== this.Slide();
      slide.style.opacity = slide.inert ? '0' : '1';
      return item;
    });
    const given = this.StepperItems();
    this.items.set(given?.length ? given : own);
  }

  private move(from: HTMLElement, to: HTMLElement, step: number, animated: boolean): void {
    const width = this.container().nativeElement.clientWidth;
    const duration = animated ? 250 : 0;
    from.inert = true;
    to.inert = false;
    void this.animations.play(to, { x: step * width, opacity: 1 }, { duration: 0 });
    void this.animations.play(from, { x: -step * width, opacity: 0 }, { duration });
    void this.animations.play(to, { x: 0 }, { duration });
  }
}

/** The text of a slide's own element with that id, which leaves the slide. */
function take(slide: HTMLElement, id: string): string | null {
  const element = [...slide.children].find((child) => child.id === id);
  element?.remove();
  return element?.textContent.trim() ?? null;
}
