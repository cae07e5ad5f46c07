import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

/** `BaseDataSource` has a signal of its own by that name. */
const busyIsRead = {
  selector:
    "CallExpression[callee.property.name='next']:matches([callee.object.name='IsBusy'], [callee.object.property.name='IsBusy'][callee.object.object.name!='BaseDataSource'])",
  message: '`IsBusy` is only read. `busy.during` keeps the user waiting.',
};

const screensHaveTheirOwn = {
  selector: 'MethodDefinition[override=true][key.name=/^ngOn(Init|Destroy)$/]',
  message: 'Screens override `whenShown` and `whenHidden`: a page that was covered starts again.',
};

export default tseslint.config(
  { ignores: ['dist/', 'node_modules/', '.angular/', 'android/', 'ios/', 'src/assets/'] },
  {
    files: ['**/*.ts'],
    extends: [
      ...tseslint.configs.recommended,
      ...tseslint.configs.stylistic,
      ...angular.configs.tsRecommended,
    ],
    processor: angular.processInlineTemplates,
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/no-extraneous-class': 'off',
      // Screens read plain records that services change in place, so they are checked after every event.
      '@angular-eslint/prefer-on-push-component-change-detection': 'off',
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/directive-class-suffix': 'off',
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
      // Outputs carry the names that hosts bind to, some of which are event names of the browser.
      '@angular-eslint/no-output-native': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
      '@angular-eslint/no-input-rename': 'off',
      '@angular-eslint/no-output-rename': 'off',
      // The root starts the services that run from the beginning, through the same method as a screen's.
      '@angular-eslint/contextual-lifecycle': 'off',
      'no-console': ['error', { allow: ['error', 'warn'] }],
      eqeqeq: ['error', 'always', { null: 'ignore' }],
    },
  },
  {
    files: ['src/app/**/*.ts'],
    rules: { 'no-restricted-syntax': ['error', busyIsRead, screensHaveTheirOwn] },
  },
  {
    // A machine with blades: one place decides what reaches its wheels.
    files: ['src/app/**/*.ts'],
    ignores: [
      'src/app/remote-control/driving/driving.ts',
      'src/app/robot-link/**',
      'src/app/**/*.spec.ts',
    ],
    rules: {
      'no-restricted-syntax': [
        'error',
        busyIsRead,
        screensHaveTheirOwn,
        {
          selector: 'Identifier[name=/^(setRobotSpeed|robot(Linear|Angular)SpeedTopic)$/]',
          message: 'Speeds go to the robot through `Driving` alone, which asks the gate.',
        },
      ],
    },
  },
  {
    files: ['tools/**/*.ts', 'simulator/**/*.ts', 'e2e/**/*.ts'],
    rules: { 'no-console': 'off' },
  },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    rules: {
      '@angular-eslint/template/click-events-have-key-events': 'off',
      '@angular-eslint/template/interactive-supports-focus': 'off',
    },
  },
);
