module.exports = {
	preset: 'jest-expo/web',
	testEnvironment: '<rootDir>/scripts/jest-environment.js',
	setupFiles: ['<rootDir>/scripts/jest-setup.js'],
	moduleNameMapper: { '^@/(.*)$': '<rootDir>/app/$1' },
	testMatch: ['<rootDir>/{app,workspace,scripts}/**/*.test.{ts,tsx}'],
	modulePathIgnorePatterns: ['<rootDir>/dist/']
};
