/** Values that the app keeps. They last as long as the test file runs. */
const { secrets } = global.__device;

global.expo.modules.ExpoSecureStore = {
	AFTER_FIRST_UNLOCK: 0,
	getValueWithKeySync: key => secrets.get(key) ?? null,
	setValueWithKeySync: (value, key) => void secrets.set(key, value),
	getValueWithKeyAsync: async key => secrets.get(key) ?? null,
	setValueWithKeyAsync: async (value, key) => void secrets.set(key, value),
	deleteValueWithKeyAsync: async key => void secrets.delete(key)
};

jest.mock('react-native-mmkv', () => {
	const { createMockMMKV } = jest.requireActual('react-native-mmkv/src/createMMKV/createMockMMKV');
	const { stores } = global.__device;
	return {
		existsMMKV: id => stores.has(id),
		deleteMMKV: id => stores.delete(id),
		createMMKV(options) {
			if (options.encryptionKey && Buffer.byteLength(options.encryptionKey) > 32)
				throw new Error('The key is too long');
			// Jest gives one double to all copies of the app that a test has loaded, and each of them opens its store once.
			if (global.__separate) return createMockMMKV(options);
			if (!stores.has(options.id)) stores.set(options.id, createMockMMKV(options));
			return stores.get(options.id);
		}
	};
});

const mockPlain = {};
jest.mock('@react-native-async-storage/async-storage', () => {
	const double = require('@react-native-async-storage/async-storage/jest/async-storage-mock');
	// A new start of the app finds what the last one has left.
	double.__INTERNAL_MOCK_STORAGE__ = mockPlain;
	return double;
});
