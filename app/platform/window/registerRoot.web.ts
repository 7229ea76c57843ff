import { type ComponentType, createElement } from 'react';
import { AppRegistry } from 'react-native';
import { tellPlaceOfUncovered } from '../lists/coveredScroll.web';
import { LayoutDirection } from './layoutDirection';

/** No native shell runs the component here, so it is put into the page at once. */
export function registerRoot(name: string, component: ComponentType): void {
	tellPlaceOfUncovered();
	AppRegistry.registerComponent(name, () => () => createElement(LayoutDirection, null, createElement(component)));
	AppRegistry.runApplication(name, { rootTag: document.getElementById('root') });
}
