import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import type { Inline as InlineNode, ListItem, NumberedItem, Task } from '@/lib/messageParser/nodes';
import { useTheme } from '@/theme/ThemeContext';
import { placed } from '../nodes';
import styles from '../styles';
import { Inline } from './Inline';

interface ListProps<Item> {
	value?: readonly Item[];
}

export function UnorderedList({ value }: ListProps<ListItem>) {
	const { colors } = useTheme();
	const color = { color: colors.fontDefault };
	return (
		<View>
			{placed(value).map(({ key, node }) => (
				<Row key={key} item={node}>
					<Text style={[styles.text, styles.prefixText, color]}>{'• '}</Text>
				</Row>
			))}
		</View>
	);
}

/** The numbers are the author's own. */
export function OrderedList({ value }: ListProps<NumberedItem>) {
	const { colors } = useTheme();
	return (
		<View>
			{placed(value).map(({ key, node }) => (
				<Row key={key} item={node}>
					<Text
						style={[styles.text, styles.listPrefix, styles.prefixText, { color: colors.fontDefault }]}
					>{`${node.number}. `}</Text>
				</Row>
			))}
		</View>
	);
}

/** The boxes show what is done. Only an edit of the message ticks one. */
export function TaskList({ value }: ListProps<Task>) {
	const { colors } = useTheme();
	return (
		<View>
			{placed(value).map(({ key, node }) => {
				const state = node.status ? 'checked' : 'unchecked';
				return (
					<Row key={key} item={node}>
						<Text style={[styles.text, { color: colors.fontDefault }]} testID={`task-list-${state}`}>
							<CustomIcon name={`checkbox-${state}`} size={24} />
						</Text>
					</Row>
				);
			})}
		</View>
	);
}

interface RowProps {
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
