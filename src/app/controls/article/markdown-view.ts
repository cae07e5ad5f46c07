import { Component, ElementRef, inject, Input, output, ViewEncapsulation } from '@angular/core';
import { Logger } from '@app/core';
import { LinkType } from '@app/model';

/** A link that was tapped: the key of an article, or an address of the web. */
export interface MarkdownLink {
  type: LinkType;
  address: string;
}

/** Shows formatted text from the cloud, the one place where text becomes more than text. */
@Component({
  selector: 'MarkdownView',
  template: '',
  styleUrl: './markdown-view.scss',
  // The content is not made by a template.
  encapsulation: ViewEncapsulation.None,
  host: {
    class: 'markdown-view',
    '(click)': 'follow($event)',
    '(keydown.enter)': 'follow($event)',
  },
})
export class MarkdownView {
  readonly url = output<MarkdownLink>();
  /** The text can't be shown: mostly, what formats it could not be loaded. */
  readonly failed = output();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly logger = inject(Logger);
  private readonly addresses = new WeakMap<Element, string>();

  /** An empty text leaves what is shown. */
  @Input() set markdown(text: string | null | undefined) {
    if (text) void this.show(text);
  }

  private async show(text: string): Promise<void> {
    try {
      const { renderMarkdown } = await import('./markdown');
      const content = renderMarkdown(text);
      // The browser must not follow a link by itself, in whatever way it is pressed.
      for (const link of content.querySelectorAll('a')) {
        this.addresses.set(link, link.getAttribute('href') ?? '');
        link.removeAttribute('href');
        link.setAttribute('role', 'link');
        link.tabIndex = 0;
      }
      this.element.replaceChildren(content);
    } catch (error) {
      this.logger.error(error, 'MarkdownView: ');
      this.failed.emit();
    }
  }

  protected follow({ target }: Event): void {
    const link = target instanceof Element && target.closest('a');
    const address = link && this.addresses.get(link);
    if (!address) return;
    const [, key] = /^article:(.+)/.exec(address) ?? [];
    this.url.emit(
      key
        ? { type: LinkType.ARTICLE, address: decodeURIComponent(key) }
        : { type: LinkType.BROWSER, address },
    );
  }
}
