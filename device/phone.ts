/** The app as a phone starts it, what a thumb does there, and what the system around it holds. */
import type * as Library from '@testing-library/react-native';
import type { createElement } from 'react';
import { setTestDouble } from '@/platform/testDoubles';

interface SharedContent {
	readonly text?: string;
	readonly files: readonly { readonly uri: string | null; readonly name: string }[];
}

interface Device {
	/** What the user takes in the next picker of pictures or files. */
	picked: object[];
	/** The content of documents that other apps hand over, perhaps late, by their "content://" addresses. */
	readonly documents: Map<string, string | Promise<string>>;
	/** The link that has opened the app, for as long as its activity keeps it. */
	link: string | null;
	/** What another app has opened this one with, through the share sheet. */
	shared: SharedContent | null;
	/** The same for the running app. */
	share(content: SharedContent): void;
	/** Whether the system, short of memory, ends the app during that. */
	endsWhilePicking?: boolean;
	readonly isPickPending?: boolean;
	/** What was handed to other apps. */
	readonly opened: { readonly action: string; readonly data?: string }[];
	/** The system's dialogs, the latest at the end. */
	readonly alerts: {
		readonly title?: string;
		readonly message?: string;
		press(button: 'positive' | 'negative' | 'neutral'): void;
		/** By the back button, or by a system that ends the app's window. */
		dismiss(): void;
	}[];
	/** Not while the system replaces the app's window. */
	hasWindow: boolean;
	hasKeyboard: boolean;
	/** The number on the app's icon. */
	readonly badge: number;
	clipboard: string;
	readonly notifications: {
		/** Asks the push service; rejects where there is none. */
		token(): Promise<string>;
		/** The press on a notification that has started the app. */
		opened: object | null;
		/** Answers given on notifications, as the native side keeps them. */
		readonly replies: string[];
		readonly declined: string[];
		/** What the app has shown by itself. */
		readonly shown: { readonly title: string; readonly body: string }[];
	};
	readonly calls: {
		/** Those that the system has been told of, by their ids. */
		readonly known: ReadonlyMap<string, { readonly name: string; readonly state: 'ringing' | 'active' }>;
		readonly sounds: ReadonlySet<'ringtone' | 'ringback' | 'call'>;
		/** Those that go on while the app is out of sight. */
		readonly kept: ReadonlySet<string>;
		/** The answer that was given on the device's call screen before the app ran. */
		taken: object | null;
		openMicrophones(): number;
		/** How many pieces of sound have arrived so far, silence left out. */
		heard(): number;
		/** On the device's own call screen, or on a headset. */
		answer(callId: string): void;
		end(callId: string): void;
	};
	/** The players of sounds that haven't been released. */
	readonly players: ReadonlySet<{
		readonly playing: boolean;
		tell(change: { playing?: boolean; didJustFinish?: boolean }): void;
	}>;
	/** Takes the app to the front, or away from there. */
	show(isInFront: boolean): void;
	/** Errors that the app caught and reported, with their stacks. */
	readonly reported: string[];
	/** What the database has compared so far to find out which rows the app knows. */
	compared: number;
	/** The key-value stores by name. */
	readonly stores: ReadonlyMap<string, { getAllKeys(): string[] }>;
}

declare const __device: Device;
/** Node's own `require`: the test itself runs on the phone's globals. */
declare const __node: { readonly require: NodeJS.Require };

export const device = __device;

/** Whether tests may press at once what has come up, unlike people. */
export const setHasty = (isHasty: boolean) => setTestDouble('presses', isHasty ? { firstMoment: 0 } : undefined);
setHasty(true);

type Id = string | RegExp;

/** Some screens are compiled only when they open. */
const PATIENCE = { timeout: 60_000 };

const touch = {
	nativeEvent: { pageX: 0, pageY: 0, timestamp: 0 },
	currentTarget: {},
	persist() {},
	stopPropagation() {},
	preventDefault() {}
};

let running: Library.RenderResult | undefined;
afterAll(() => running?.unmount());

/** Loads all modules anew. Only what the device has stored is still there. */
export function startApp() {
	jest.resetModules();
	// What React can't draw ends the app. Nothing comes any more then.
	const crashed = new Promise<never>((_resolve, reject) => {
		globalThis.reportError = reject;
	});
	crashed.catch(() => {});
	const { fireEvent, render, waitFor, within }: typeof Library = require('@testing-library/react-native/pure');
	const { AppRegistry }: typeof import('react-native') = require('react-native');
	const register = jest.spyOn(AppRegistry, 'registerComponent');
	require('../index');
	// To compile it for the first time takes longer than anybody waits for a screen.
	require('@/core/Root');
	const [, provideRoot] = register.mock.lastCall ?? [];
	if (!provideRoot) throw new Error('The app registers no root component');
	const screen = render((require('react').createElement as typeof createElement)(provideRoot()));

	running = screen;
	const eventually = <Result>(check: () => Result) => Promise.race([waitFor(check, PATIENCE), crashed]);

	const see = (id: Id) => eventually(() => first(screen.getAllByTestId(id)));
	const seeWithin = (place: Id, id: Id) =>
		eventually(() => first(within(first(screen.getAllByTestId(place))).getAllByTestId(id)));
	const press = (element: Library.RenderResult['root']) => fireEvent.press(element, touch);
	return {
		see,
		seeWithin,
		press: async (id: Id) => press(await see(id)),
		pressText: async (text: string) => press(await eventually(() => first(screen.getAllByText(text)))),
		pressLabel: async (label: string) => press(await eventually(() => first(screen.getAllByLabelText(label)))),
		/** The drawer counts as hidden here, also once it is open. */
		pressInDrawer: async (id: string) =>
			press(await eventually(() => screen.getByTestId(id, { includeHiddenElements: true }))),
		longPress: async (id: Id) => fireEvent(await see(id), 'longPress', touch),
		type: async (id: Id, text: string) => fireEvent.changeText(await see(id), text),
		gone: (id: Id) => eventually(() => expect(screen.queryAllByTestId(id)).toHaveLength(0)),
		eventually,
		end: () => screen.unmount()
	};
}

/** What the native side has the app do while it has no window. */
export async function runWithoutWindow(name: string): Promise<void> {
	jest.resetModules();
	const { AppRegistry }: typeof import('react-native') = require('react-native');
	const register = jest.spyOn(AppRegistry, 'registerHeadlessTask');
	require('../index');
	const [, provideTask] = register.mock.calls.find(([registered]) => registered === name) ?? [];
	if (!provideTask) throw new Error(`The app knows no task "${name}"`);
	await provideTask()({});
}

function first<Item>([item]: readonly Item[]): Item {
	if (!item) throw new Error('There is none');
	return item;
}

/** A picture as the system's picker hands it over: a copy with a name of its own, and the original's name beside it. */
export function pictureOfPicker(fileName: string): object {
	const { copyFileSync }: typeof import('node:fs') = __node.require('node:fs');
	const { fileURLToPath }: typeof import('node:url') = __node.require('node:url');
	const uri = `${require('expo-file-system').Paths.cache.uri}ImagePicker-${Date.now()}.png`;
	copyFileSync('app/static/images/icon.png', fileURLToPath(uri));
	return { uri, fileName, mimeType: 'image/png', fileSize: 5000, width: 100, height: 100 };
}
