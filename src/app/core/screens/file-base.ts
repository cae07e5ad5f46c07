/*
 * Passes dropped files one by one to a hook that a screen overrides, and reports on a file by
 * toast. Browsed files have a hook of their own, which does nothing here and doesn't lead to
 * `handleFile`.
 */
import { Directive } from '@angular/core';
import { Severity } from '@app/model';
import type { TranslationParameters } from '../translation/translate';
import { NsBaseComponent } from './ns-base';

/** The base of screens that take files. */
@Directive()
export abstract class FileBaseComponent extends NsBaseComponent {
  ReadingFileContent = false;
  readonly AuthorizedFileExtensions = ['txt', 'xlsx', 'xls', 'json'];

  /** A screen does here what it wants the file for. */
  handleFile(_file: File): void {}

  handleDroppedFiles(files: Iterable<File>): void {
    for (const file of files) this.handleFile(file);
  }

  handleBrowsedFiles(_files: Iterable<File>): void {}

  handleFileStatus(
    key: string,
    parameters: TranslationParameters,
    defaultText: string,
    severity: Severity,
  ): void {
    // Info is shown as a warning; every other severity stays as it is.
    const shown = severity === Severity.Info ? Severity.Warning : severity;
    this.toast.HandleMessage(key, shown, parameters, defaultText);
  }
}
