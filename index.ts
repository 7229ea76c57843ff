import 'react-native-gesture-handler';
import 'expo';
import './app/platform/abortSignals';
import { LogBox } from 'react-native';
import { launch } from '@/core/launch';
import { muteConsoleTiming, silenceConsole } from '@/platform/consoleOutput';
import { registerBackgroundTask } from './app/platform/backgroundTask';
import { keepBootSplash } from './app/platform/window/bootSplash';
import { registerRoot } from './app/platform/window/registerRoot';

muteConsoleTiming();
keepBootSplash();

// The very expression stands here, so that the bundler leaves one of the two branches out.
if (process.env.EXPO_PUBLIC_USE_STORYBOOK === 'true') {
	registerRoot(
		'SorvelChatRN',
		launch(() => {
			const { CatalogueRoot }: typeof import('@/catalogue/CatalogueRoot') = require('@/catalogue/CatalogueRoot');
			return CatalogueRoot;
		})
	);
} else {
	if (!__DEV__) silenceConsole();
	LogBox.ignoreAllLogs();
	registerRoot(
		'SorvelChatRN',
		launch(() => {
			const { Root }: typeof import('@/core/Root') = require('@/core/Root');
			return Root;
		})
	);
	registerBackgroundTask('NotificationAnswers', () => {
		// Loaded when it is needed: the browser's store of preferences has to be unlocked before anybody reads it.
		const { carryOutAnswers }: typeof import('@/notifications/answers') = require('@/notifications/answers');
		return carryOutAnswers();
	});
}
