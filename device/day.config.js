const { watchPlugins, ...preset } = require('jest-expo/android/jest-preset');

const [reactNative, expo] = preset.setupFiles;

/** The whole app on a phone, used as people use it. */
module.exports = {
	...preset,
	rootDir: '..',
	// The demo workspace runs outside, with Node's own globals.
	transform: {
		[`^${require('node:path').resolve(__dirname, '../workspace')}/`]: '<rootDir>/device/engine/outside.js',
		...preset.transform
	},
	displayName: 'device',
	testEnvironment: '<rootDir>/device/engine/environment.js',
	setupFiles: [reactNative, '<rootDir>/device/engine/globals.js', expo, '<rootDir>/device/doubles/index.js'],
	setupFilesAfterEnv: ['<rootDir>/device/engine/reports.js'],
	resolver: '<rootDir>/device/engine/resolver.js',
	transformIgnorePatterns: preset.transformIgnorePatterns.map(pattern =>
		pattern.replace('(?!(', '(?!(@noble|@scure|mime/|pretty-bytes|react-redux|')
	),
	moduleNameMapper: { ...preset.moduleNameMapper, '^@/(.*)$': '<rootDir>/app/$1' },
	testMatch: ['<rootDir>/device/*.test.ts'],
	modulePathIgnorePatterns: ['<rootDir>/dist/', '<rootDir>/android/']
};
