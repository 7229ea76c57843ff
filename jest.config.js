const { transformIgnorePatterns } = require('jest-expo/web/jest-preset');

module.exports = {
	preset: 'jest-expo/web',
	// These come as ES modules only.
	transformIgnorePatterns: transformIgnorePatterns.map(pattern =>
		pattern.replace('(?!(', '(?!(@noble|@scure|mime/|pretty-bytes|')
	),
	testEnvironment: '<rootDir>/scripts/jest-environment.js',
	setupFiles: ['<rootDir>/scripts/jest-setup.js'],
	setupFilesAfterEnv: ['<rootDir>/scripts/jest-patience.js'],
	moduleNameMapper: { '^@/(.*)$': '<rootDir>/app/$1' },
	testMatch: ['<rootDir>/{app,workspace,scripts}/**/*.test.{ts,tsx}'],
	modulePathIgnorePatterns: ['<rootDir>/dist/'],
	// A process that has run many files holds more than a gigabyte. Beyond this, a new one takes its place.
	workerIdleMemoryLimit: '700MB'
};
