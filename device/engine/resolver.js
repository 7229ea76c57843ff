/**
 * Chains two resolvers: React Native's falls back on that of worklets, which falls back on Jest's.
 */
const reactNative = require('@react-native/jest-preset/jest/resolver.js');
const worklets = require('react-native-worklets/jest/resolver.js');

module.exports = (path, options) =>
	reactNative(path, {
		...options,
		defaultResolver: (p, o) => worklets(p, { ...o, defaultResolver: options.defaultResolver })
	});
