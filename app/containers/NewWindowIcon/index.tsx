import { StyleSheet } from 'react-native';
import * as List from '@/containers/List';
import { isLayoutRTL } from '@/platform/window/layoutDirection';

/** Marks a row that opens a page outside the app. */
export function NewWindowIcon(props: Omit<List.IconProps, 'name'>) {
	return <List.Icon name='new-window' style={isLayoutRTL() && styles.mirrored} {...props} />;
}

const styles = StyleSheet.create({ mirrored: { transform: [{ rotateY: '180deg' }] } });
