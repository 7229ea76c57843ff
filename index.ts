import { AppRegistry } from 'react-native';
import { Hello } from '@/core/Hello';

AppRegistry.registerComponent('SorvelChatRN', () => Hello);
if (typeof document !== 'undefined')
	AppRegistry.runApplication('SorvelChatRN', { rootTag: document.getElementById('root') });
