import { Directive, ElementRef, inject, type OnInit, output } from '@angular/core';

/** Takes the focus when it comes. Elements that only listen to the event "focus" match too and are left alone. */
@Directive({ selector: '[focus]' })
export class FocusDirective implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnInit(): void {
    if (this.element.hasAttribute('focus')) setTimeout(() => this.element.focus());
  }
}

@Directive({ selector: '[isRequired]', host: { '[attr.required]': '"required"' } })
export class IsRequiredDirective {}

/** Tells its host that the element is there. */
@Directive({ selector: '[OnInit]' })
export class OnInitDirective implements OnInit {
  readonly OnInit = output();

  ngOnInit(): void {
    setTimeout(() => this.OnInit.emit(), 10);
  }
}
