/** Whether the app is in front. `device.show(false)` is the home button, `device.show(true)` the way back. */
jest.mock('react-native/Libraries/AppState/AppState', () => {
	const { EventEmitter } = global.expo;
	const events = new EventEmitter();
	const AppState = {
		isAvailable: true,
		currentState: 'active',
		addEventListener: (name, listener) => events.addListener(name, listener)
	};
	// Only the latest start hears of it.
	global.__device.show = isInFront => {
		AppState.currentState = isInFront ? 'active' : 'background';
		events.emit('change', AppState.currentState);
	};
	return { __esModule: true, default: AppState };
});
