import DOMPurify from 'dompurify';
import MarkdownIt from 'markdown-it';

// Loaded when the first text is shown; the first page does without it.

/** `[article]Docs-Care[/article]` names another article, as the address of a link or by itself in the text. */
export const articleRegex = /\[article\](.*?)\[\/article\]/is;
const atStart = new RegExp(`^${articleRegex.source}`, articleRegex.flags);

/** The form that such an address has while the text is being rendered. */
export const articleScheme = 'article:';
const allowed = /^(?:https?:|mailto:|tel:|article:)/i;
/** From the web, or embedded in the text; nothing that is a document of its own. */
const allowedPicture = /^(?:https?:|data:image\/(?:png|jpeg|gif|webp)[;,])/i;

// Tags in the text are text. Links of other kinds stay as they were written, but for embedded data, which nobody reads.
const markdown = new MarkdownIt({ html: false, linkify: true });
markdown.linkify.set({ fuzzyLink: false });
let isPicture = false;
markdown.validateLink = (address) => isPicture || allowed.test(address) || /^data:/i.test(address);

// Any address makes a picture here: one that isn't allowed gives way to its description below.
const { ruler } = new MarkdownIt().inline;
ruler.enableOnly('image');
const [readPicture] = ruler.getRules('');
markdown.inline.ruler.at('image', (state, silent) => {
  isPicture = true;
  try {
    return readPicture(state, silent);
  } finally {
    isPicture = false;
  }
});

const { normalizeLink } = markdown;
const articleAddress = (key: string) => articleScheme + encodeURIComponent(key.trim());
markdown.normalizeLink = (address) => {
  const key = atStart.exec(address)?.[1];
  return key ? articleAddress(key) : normalizeLink(address);
};

markdown.inline.ruler.before('link', 'article', (state, silent) => {
  const [all, key] = atStart.exec(state.src.slice(state.pos, state.posMax)) ?? [];
  if (!all || !key) return false;
  if (!silent) {
    state.push('link_open', 'a', 1).attrs = [['href', articleAddress(key)]];
    state.push('text', '', 0).content = key.trim();
    state.push('link_close', 'a', -1);
  }
  state.pos += all.length;
  return true;
});

/** What the text says, with nothing in it that could run. */
export function renderMarkdown(text: string): DocumentFragment {
  const content = DOMPurify.sanitize(markdown.render(text), {
    USE_PROFILES: { html: true },
    ALLOWED_URI_REGEXP: allowed,
    FORBID_TAGS: ['form', 'input', 'button', 'select', 'textarea', 'style', 'audio', 'video'],
    RETURN_DOM_FRAGMENT: true,
  });
  if (!content) return new DocumentFragment();
  for (const picture of content.querySelectorAll('img')) {
    if (!allowedPicture.test(picture.getAttribute('src') ?? '')) picture.replaceWith(picture.alt);
  }
  // To embedded data.
  for (const link of content.querySelectorAll('a:not([href])'))
    link.replaceWith(...link.childNodes);
  return content;
}
