/*
 * Shows the Markdown view with two fixed texts, one ordinary and one full of markup that tries to
 * run scripts. What the first view emits for a link goes into a signal, which the sample around it
 * displays.
 */
import { Component, signal } from '@angular/core';
import { MarkdownView } from '../article/markdown-view';
import { Sample } from './sample';

/**
 * The backticks of the code block are escaped, since a bare one would end this template literal.
 */
const text = `
# Care of the robot

Once a **week**, look at the *blades*. See [all alarms]([article]Docs-Alarms[/article]), [article]Docs-Care[/article],
https://example.com/manual or [write to us](mailto:help@example.com).

1. Switch it off.
2. Turn it over.
   - Wear gloves.

> A blade that is blunt tears the grass.

| Part | Change after |
| --- | --- |
| Blades | 3 months |
| Wheels | 2 years |

\`\`\`
WORK 1250 h
\`\`\`
`;

/**
 * The scripts here would set the page title, each to words of its own, so the title tells which
 * one ran. Keep those words distinct when adding another.
 */
const hostile = `
<script>document.title = 'script ran'</script>
<img src="x" onerror="document.title = 'handler ran'">

[a link](javascript:document.title='link-ran') and <a href="javascript:document.title='anchor-ran'">another</a>

![picture](javascript:document.title='picture-ran') [data](data:text/html,<script>document.title='data-ran'</script>)
[entity](&#106;avascript:document.title='entity-ran') <javascript:document.title='auto-ran'>
![plan of the garden](mailto:x)
`;

@Component({
  selector: 'app-article-section',
  imports: [MarkdownView, Sample],
  template: `
    <app-sample caption="Markdown" [told]="link()">
      <MarkdownView [markdown]="text" (url)="link.set($event)" />
    </app-sample>
    <app-sample caption="Markdown that would like to run something">
      <MarkdownView [markdown]="hostile" />
    </app-sample>
  `,
})
export class ArticleSection {
  protected readonly text = text;
  protected readonly hostile = hostile;
  protected readonly link = signal<unknown>(undefined);
}
