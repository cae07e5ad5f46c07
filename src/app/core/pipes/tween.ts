/*
 * Turns a stream of numbers into one that glides between them, frame by frame.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import {
  animationFrames,
  endWith,
  map,
  type Observable,
  of,
  pairwise,
  startWith,
  switchMap,
  takeWhile,
} from 'rxjs';

/**
 * In milliseconds, as elapsed is.
 */
const length = 500;
/**
 * Fast first, then slowing: half the time covers 0.875 of the way.
 */
const ease = (progress: number): number => 1 - (1 - progress) ** 3;

/** Moves from each number to the next one, from 0 to the first, and always arrives. */
export function tween(numbers: Observable<number>): Observable<number> {
  // A new number ends the running move and starts from the previous target, not from the value
  // last shown. endWith is needed because takeWhile drops the frame at or past 1.
  return numbers.pipe(
    startWith(0),
    pairwise(),
    switchMap(([from, to]) =>
      from === to || matchMedia('(prefers-reduced-motion: reduce)').matches
        ? of(to)
        : animationFrames().pipe(
            map(({ elapsed }) => elapsed / length),
            takeWhile((progress) => progress < 1),
            map((progress) => from + ease(progress) * (to - from)),
            endWith(to),
          ),
    ),
  );
}

@Pipe({ name: 'tweenPipe' })
export class TweenPipe implements PipeTransform {
  readonly transform = tween;
}
