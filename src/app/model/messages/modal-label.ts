/** Translation keys of the buttons that modals share. */
export class ModalLabel {
  static readonly APPLY = 'global.messages.modal.buttons.apply';
  static readonly CANCEL = 'global.messages.modal.buttons.cancel';
  static readonly DONE = 'global.messages.modal.buttons.done';
  static readonly OK = 'global.messages.modal.buttons.ok';
  static readonly SELECT = 'global.messages.modal.buttons.select';
}
