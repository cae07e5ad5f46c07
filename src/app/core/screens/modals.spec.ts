/*
 * Checks the registry of open modals with fake ones that count how often they are closed. One
 * registry serves all tests, so it is emptied after each.
 */
import { ModalKey } from '@app/model';
import { ModalSharedService } from './modals';

describe('ModalSharedService', () => {
  const registry = new ModalSharedService();
  const { WebWrapperComponent: web, ArticleViewerComponent: article } = ModalKey;

  /** As real modals do, it leaves the registry by itself while it closes. */
  function open(key: ModalKey) {
    // Closing calls back into the registry, so these tests also cover entries that are removed
    // while the registry is closing them.
    const modal = { Close: vi.fn(() => registry.deleteInterface(key, modal)) };
    registry.setInterface(modal, key);
    return modal;
  }

  afterEach(() => registry.closeAllModals());

  it('closes the modal that a new one of its kind replaces', () => {
    const old = open(web);
    const other = open(article);
    const replacement = open(web);
    expect(old.Close).toHaveBeenCalledOnce();

    // The page of the old one unloads late.
    old.Close();
    // The first web modal left the list before the new one was added behind the article, hence
    // index 1. The late close removes nothing, as it names the old modal.
    expect(registry.getModal(web)).toEqual({ index: 1, key: web, modal: replacement });
    expect(registry.getModal(article)?.modal).toBe(other);
  });

  it('closes by key, from the newest, and all, each exactly once', () => {
    const modals = [web, article, ModalKey.UserPasswordComponent].map(open);
    registry.closeModal(web);
    expect(modals.map(({ Close }) => Close.mock.calls.length)).toEqual([1, 0, 0]);
    registry.closeLastModal();
    expect(modals.map(({ Close }) => Close.mock.calls.length)).toEqual([1, 0, 1]);
    // The article is still open from the start, so closing all has two modals to close.
    modals.push(open(web));
    registry.closeAllModals();
    expect(modals.map(({ Close }) => Close.mock.calls.length)).toEqual([1, 1, 1, 1]);
    expect(registry.hasModals()).toBe(false);
    // On an empty registry this must simply not throw.
    registry.closeLastModal();
  });
});
