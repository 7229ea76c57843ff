/*
 * Draws a kebab button that opens an element's options in a popover. Choosing one closes the
 * popover and hands the option's value to `useBlockContext`, whose loading state then turns the
 * kebab into a spinner. Whether the menu is open is known only here.
 */
import { useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { CustomIcon } from '@/containers/CustomIcon';
import * as List from '@/containers/List';
import { Popover } from '@/containers/Popover';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import type { PieceProps } from '@/ui-kit';
import { type KitElement, textParser } from '@/ui-kit/pieces';
import { useBlockContext } from '../useBlockContext';

/** A button that opens a menu. */
export function Overflow({ piece, context, parser }: PieceProps<KitElement>) {
	const { options = [], blockId, actionId } = piece;
	const [{ loading }, handle] = useBlockContext(piece, context);
	const [isOpen, setIsOpen] = useState(false);
	// The popover is anchored to this view. The view does nothing but lay out its child, and
	// Android may flatten such views away; `collapsable={false}` keeps it there to be found.
	const button = useRef<View>(null);
	const label = i18n.t('More');

	// Closes the menu before the app is told, so that it doesn't cover the screen while the answer
	// is awaited; the spinner in the button shows the waiting instead. The promise isn't awaited,
	// as nothing here depends on its end.
	function choose(value: unknown): void {
		setIsOpen(false);
		void handle({ value, isPress: true });
	}
	return (
		<View ref={button} collapsable={false} style={styles.place}>
			<Touch
				onPress={() => setIsOpen(!isOpen)}
				hitSlop={BUTTON_HIT_SLOP}
				accessibilityLabel={label}
				aria-expanded={isOpen}
				style={styles.button}
				testID={`overflow-${actionId ?? blockId ?? ''}`}
			>
				{loading ? <VQActivityIndicator size='small' style={styles.spinner} /> : <CustomIcon name='kebab' size={18} />}
			</Touch>
			{isOpen && (
				<Popover anchor={button} label={label} onClose={() => setIsOpen(false)}>
					<FlatList
						data={options}
						keyExtractor={({ value }, index) => `${index} ${value}`}
						ItemSeparatorComponent={List.Separator}
						renderItem={({ item: { text, value } }) => (
							<Touch onPress={() => choose(value)} accessibilityLabel={textParser([text])} style={styles.option}>
								{parser.text(text)}
							</Touch>
						)}
					/>
				</Popover>
			)}
		</View>
	);
}

const styles = StyleSheet.create({
	place: { alignSelf: 'flex-start' },
	button: { minWidth: 32, minHeight: 32, alignItems: 'center', justifyContent: 'center' },
	spinner: { padding: 0 },
	option: { minHeight: 32, padding: 8, justifyContent: 'center' }
});
