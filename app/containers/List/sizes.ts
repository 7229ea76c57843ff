import { StyleSheet } from 'react-native';

export const PADDING_HORIZONTAL = 12;
/** Of a row, at the usual text size. */
export const BASE_HEIGHT = 46;
export const ICON_SIZE = 24;

export const styles = StyleSheet.create({
	/** For flat lists whose items are rows of this kit. */
	contentContainerStyleFlatList: { paddingVertical: 16 }
});
