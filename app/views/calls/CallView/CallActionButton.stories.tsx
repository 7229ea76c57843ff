/*
 * Shows the call's action button on its own in each of its looks, and then in groups as the call
 * screen arranges them. The stories go through one wrapper that supplies a press handler, and a
 * shared decorator centres them and gives them the layout of a phone.
 */
import { StyleSheet, View } from 'react-native';
import { AtLeast } from '@/stories/AtLeast';
import { fixedLayout } from '@/stories/fixedLayout';
import type { StoryGroup } from '@/stories/storyFile';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { CallActionButton, type CallActionButtonProps } from './CallActionButton';

/**
 * One object for all renders, so the context's value doesn't change with each of them.
 */
const phone = fixedLayout(1, 350, 800);

export default {
	title: 'CallView/CallActionButton',
	component: CallActionButton,
	decorators: [
		Story => (
			<ResponsiveLayoutContext.Provider value={phone}>
				<View style={styles.frame}>
					<Story />
				</View>
			</ResponsiveLayoutContext.Provider>
		)
	]
} satisfies StoryGroup;

/**
 * The type leaves out onPress, so the spread after it can't replace the empty handler.
 */
const Control = (props: Omit<CallActionButtonProps, 'onPress'>) => <CallActionButton onPress={() => {}} {...props} />;

const styles = StyleSheet.create({
	frame: { padding: 24, alignItems: 'center', justifyContent: 'center' },
	row: { flexDirection: 'row', gap: 16 },
	rows: { gap: 24 },
	wideRow: { flex: 1, flexDirection: 'row', justifyContent: 'center', gap: 48 }
});

export const DefaultButton = () => <Control icon='mic' label='Mute' testID='call-action-button' />;

export const ActiveButton = () => (
	<Control icon='mic-off' label='Unmute' variant='active' testID='call-action-button' />
);

export const DangerButton = () => <Control icon='phone-off' label='End' variant='danger' testID='call-action-button' />;
export const DisabledButton = () => <Control icon='pause' label='Hold' disabled testID='call-action-button' />;

/**
 * Two rows of three, the same split that CallButtons makes on a narrow upright window.
 */
export const AllVariants = () => (
	<View style={styles.rows}>
		<View style={styles.row}>
			<Control icon='volume' label='Speaker' testID='speaker' />
			<Control icon='pause' label='Hold' testID='hold' />
			<Control icon='mic' label='Mute' testID='mute' />
		</View>
		<View style={styles.row}>
			<Control icon='message' label='Message' testID='message' />
			<Control icon='phone-off' label='End' variant='danger' testID='end' />
			<Control icon='kebab' label='More' testID='more' />
		</View>
	</View>
);

/**
 * All six in one row. At a font scale of 1 the cells take 6 × 96 = 576 and the five gaps 5 × 48 =
 * 240, together 816, which just fits into the 820 asked for here.
 */
export const TabletAllVariants = () => (
	<AtLeast width={820}>
		<View style={styles.wideRow}>
			<Control icon='volume' label='Speaker' testID='speaker' />
			<Control icon='pause-shape-unfilled' label='Hold' testID='hold' />
			<Control icon='mic' label='Mute' testID='mute' />
			<Control icon='message' label='Message' testID='message' />
			<Control icon='phone-off' label='End' variant='danger' testID='end' />
			<Control icon='dialpad' label='Dialpad' testID='dialpad' />
		</View>
	</AtLeast>
);
