/** A step of a stepper, with the slide that belongs to it. */
export interface StepItem {
  Layout?: Element;
  Title?: string | null;
  IconPath?: string | null;
}
