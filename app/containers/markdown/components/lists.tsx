/*
 * Draws the three kinds of list in a message: bulleted, numbered and with boxes. Each list takes
 * one direction from its whole value and passes its entries through placed, which drops what is no
 * object and makes the keys. Every entry then goes to Row, which sets the list's own prefix beside
 * the inline content.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import type { Inline as InlineNode, ListItem, NumberedItem, Task } from '@/lib/messageParser/nodes';
import { useTheme } from '@/theme/ThemeContext';
import { directionOf } from '../direction';
import { placed } from '../nodes';
import styles from '../styles';
import { Inline } from './Inline';

interface ListProps<Item> {
	value?: readonly Item[];
}

export function UnorderedList({ value }: ListProps<ListItem>) {
	const { colors } = useTheme();
	// The first letter found in the entries, in their order, decides for the whole list, so one
	// that starts in Arabic puts its bullets on the right throughout.
	const direction = directionOf(value);
	const own = { color: colors.fontDefault, writingDirection: direction };
	return (
		<View style={{ direction }}>
			{placed(value).map(({ key, node }) => (
				<Row key={key} item={node}>
					<Text style={[styles.text, own]}>{'• '}</Text>
				</Row>
			))}
		</View>
	);
}

/** The numbers are the author's own. */
export function OrderedList({ value }: ListProps<NumberedItem>) {
	const { colors } = useTheme();
	const direction = directionOf(value);
	const own = { color: colors.fontDefault, writingDirection: direction };
	return (
		<View style={{ direction }}>
			{placed(value).map(({ key, node }) => (
				<Row key={key} item={node}>
					<Text style={[styles.text, styles.listPrefix, own]}>{`${node.number}. `}</Text>
				</Row>
			))}
		</View>
	);
}

/** The boxes show what is done. Only an edit of the message ticks one. */
export function TaskList({ value }: ListProps<Task>) {
	const { colors } = useTheme();
	return (
		<View style={{ direction: directionOf(value) }}>
			{placed(value).map(({ key, node }) => {
				// Both the icon's name and the testID are built from this word, so a change here
				// reaches both.
				const state = node.status ? 'checked' : 'unchecked';
				return (
					<Row key={key} item={node}>
						<Text style={[styles.text, { color: colors.fontDefault }]} testID={`task-list-${state}`}>
							<CustomIcon name={`checkbox-${state}`} size={24} />{' '}
						</Text>
					</Row>
				);
			})}
		</View>
	);
}

interface RowProps {
	/**
	 * The value may be missing, as all that Row needs of an entry is an object.
	 */
	item: { readonly value?: readonly InlineNode[] };
	/** What stands before the item's text. It keeps its width. */
	children: ReactNode;
}

function Row({ item, children }: RowProps) {
	return (
		<View style={styles.row}>
			<View style={styles.prefix}>{children}</View>
			<Inline value={item.value} style={styles.inline} />
		</View>
	);
}
