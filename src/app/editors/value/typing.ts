import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** What somebody types in. */
export interface TypedField {
  leave(): void;
}

/**
 * Owns who types, in one field at a time. What stands there may be half a number, so the values
 * beside it wait until it has been left.
 */
@Injectable({ providedIn: 'root' })
export class Typing {
  private field?: TypedField;
  private readonly ended = new Subject<void>();
  readonly ended$ = this.ended.asObservable();

  get isGoingOn(): boolean {
    return !!this.field;
  }

  tell(field: TypedField, isTyping: boolean): void {
    if (isTyping) this.field = field;
    else if (this.field === field) {
      this.field = undefined;
      this.ended.next();
    }
  }

  /** For a page that is about to go, with the field in it. */
  finish(): void {
    this.field?.leave();
  }
}
