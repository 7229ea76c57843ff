import 'react-native-gesture-handler';
import 'expo';
import './app/platform/abortSignals';
import { LogBox } from 'react-native';
import { Launch } from '@/core/Launch';
import { muteConsoleTiming, silenceConsole } from '@/platform/consoleOutput';
import { registerBackgroundTask } from './app/platform/backgroundTask';
import { keepBootSplash } from './app/platform/window/bootSplash';
import { registerRoot } from './app/platform/window/registerRoot';

muteConsoleTiming();
silenceConsole();
LogBox.ignoreAllLogs();
keepBootSplash();
registerRoot('SorvelChatRN', Launch);
registerBackgroundTask('NotificationAnswers', () => {
	// Loaded when it is needed: the browser's store of preferences has to be unlocked before anybody reads it.
	const { carryOutAnswers }: typeof import('@/notifications/answers') = require('@/notifications/answers');
	return carryOutAnswers();
});
