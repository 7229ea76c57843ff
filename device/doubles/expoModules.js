/** Expo's native modules, which its libraries look up by name. Each one can tell of events. */
const { NativeModule, modules } = global.expo;

module.exports = {
	provide(doubles) {
		for (const [name, members] of Object.entries(doubles))
			modules[name] = Object.assign(new NativeModule(), { removeListeners() {} }, members);
	},
	granted: async () => ({ granted: true, status: 'granted', canAskAgain: true, expires: 'never' }),
	nothing: async () => null
};
