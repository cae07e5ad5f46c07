import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { AreaAnswers } from '@app/cloud';
import { ApplicationContext, TranslationStoreService } from '@app/core';

/**
 * Whoever starts the application beside a robot hasn't come through the gate, which needs the cloud. What the device has
 * stored of rights, texts and parameters serves, and nothing is asked for. Who isn't signed in gets no rights.
 */
export const withWhatIsStored: CanActivateFn = () => {
  const context = inject(ApplicationContext);
  const answers = inject(AreaAnswers);
  const { HasToken, HasRoles } = context.sessionInfo;
  if (HasToken && !HasRoles) answers.holdStored(answers.roles);
  if (!context.Claims.length) answers.holdStored(answers.claims);
  if (!context.RobotConfigDescriptors.length) answers.holdStored(answers.descriptors);
  if (!TranslationStoreService.TranslationValues) answers.holdStored(answers.texts);
  return true;
};
