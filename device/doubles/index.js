/**
 * The doubles of what is truly native, written after the libraries' Kotlin and Java sources. Expo's modules are looked up
 * in `expo.modules`, as on a device. What a test sees and does of the device stands in `__device`, see `phone.ts`.
 */
global.__device = {
	picked: [],
	documents: new Map(),
	link: null,
	shared: null,
	opened: [],
	alerts: [],
	hasWindow: true,
	hasKeyboard: false,
	badge: 0,
	clipboard: '',
	notifications: { token: async () => 'device-token', opened: null, replies: [], declined: [], shown: [] },
	reported: [],
	compared: 0,
	secrets: new Map(),
	stores: new Map()
};

// Expo's preset replaces the look-up by one that guesses.
jest.unmock('expo-modules-core');

require('./http');
require('./webSocket');
require('./database');
require('./storage');
require('./files');
require('./crypto');
require('./sound');
require('./pickers');
require('./notifications');
require('./appState');
require('./links');
require('./dialogs');
require('./views');
require('./calls');
require('./others');
