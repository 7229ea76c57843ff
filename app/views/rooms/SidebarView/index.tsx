import type { NavigationProp, ParamListBase } from '@react-navigation/native';
import { memo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import * as List from '@/containers/List';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { getReachableRoutes } from '@/lib/navigation/reachableRoutes';
import { Admin } from './Admin';
import { CustomStatus } from './CustomStatus';
import { Profile } from './Profile';
import { Stacks } from './Stacks';
import { SupportedVersionsWarnItem } from './SupportedVersionsWarnItem';

interface SidebarViewProps {
	/** Of the drawer, or of the screen that shows the sidebar at its top. */
	navigation: Pick<NavigationProp<ParamListBase>, 'getState' | 'getParent' | 'dispatch'>;
	/** The part of the app that the drawer shows. */
	currentScreen?: string;
}

/** Who is signed in where, and the ways to everything that isn't a chat. */
export const SidebarView = memo(({ navigation, currentScreen }: SidebarViewProps) => {
	// An item without its screen isn't shown.
	const [routeNames] = useState(() => getReachableRoutes(navigation));
	return (
		<View testID='sidebar-view' style={styles.container}>
			<ScrollView {...scrollViewKeyboardProps}>
				<List.Separator />
				<Profile navigation={navigation} />
				<List.Separator />
				<SupportedVersionsWarnItem />
				<CustomStatus routeNames={routeNames} />
				<Stacks currentScreen={currentScreen} routeNames={routeNames} />
				<Admin currentScreen={currentScreen} routeNames={routeNames} />
			</ScrollView>
		</View>
	);
});
SidebarView.displayName = 'SidebarView';

const styles = StyleSheet.create({ container: { flex: 1 } });
