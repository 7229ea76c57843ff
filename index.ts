import 'react-native-gesture-handler';
import 'expo';
import { LogBox } from 'react-native';
import { setUpCallIntegration } from '@/core/callIntegration';
import { Launch } from '@/core/Launch';
import { keepBootSplash } from '@/platform/bootSplash';
import { muteConsoleTiming, silenceConsole } from '@/platform/consoleOutput';
import { registerRoot } from '@/platform/registerRoot';

muteConsoleTiming();
silenceConsole();
LogBox.ignoreAllLogs();
keepBootSplash();
setUpCallIntegration();
registerRoot('SorvelChatRN', Launch);
