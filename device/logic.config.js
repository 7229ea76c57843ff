const base = require('./day.config.js');

/** The unit tests of all that doesn't draw, on the phone's engine. Those that use a page themselves are named `.web.test`. */
module.exports = {
	...base,
	displayName: 'logic',
	moduleNameMapper: {
		...base.moduleNameMapper,
		// What these tests ask of them is the same in both.
		'^@testing-library/(dom|react)$': '@testing-library/react-native/pure'
	},
	setupFilesAfterEnv: ['<rootDir>/device/engine/logic.js', '<rootDir>/scripts/jest-patience.js'],
	testMatch: ['<rootDir>/app/**/*.test.ts'],
	testPathIgnorePatterns: ['\\.web\\.test\\.ts$']
};
