/*
 * Shows the chip of a chosen peer for a user, a telephone number and a very long name, all
 * together and one by one. Each example is a caption with its peer, and the chips draw the peer
 * they are given instead of reading it from the store.
 */
import { StyleSheet, View } from 'react-native';
import type { PeerOption } from '@/services/calls/peerSearch';
import { Caption } from '@/stories/Caption';
import type { Story, StoryGroup } from '@/stories/storyFile';
import { alma, longLabel, telephone, withSearch } from './fixtures';
import { SelectedPeerInner } from './SelectedPeer';

export default { title: 'NewMediaCall/SelectedPeer', component: SelectedPeerInner } satisfies StoryGroup;

/**
 * Keeps the type and value of longLabel and replaces both names.
 */
const longName: PeerOption = {
	...longLabel,
	label: 'Long display name to validate text truncation behavior for SelectedPeer in narrow widths',
	username: 'somebody.whose.user.name.goes.on.beyond.every.edge'
};

type Captioned = readonly [caption: string, peer: PeerOption];

const USER: Captioned = ['User variant', alma];
const SIP: Captioned = ['SIP variant', telephone];
const LONG: Captioned = ['Long username variant', longName];

/**
 * The caption is the key as well, so captions within one story have to differ.
 */
const Chips = ({ chips }: { chips: readonly Captioned[] }) => (
	<View style={styles.column}>
		{chips.map(([caption, peer]) => (
			<View key={caption} style={styles.chip}>
				<Caption text={caption} />
				<SelectedPeerInner selectedPeer={peer} />
			</View>
		))}
	</View>
);

const styles = StyleSheet.create({ column: { padding: 16, gap: 12 }, chip: { gap: 12 } });

/**
 * The peer is given twice, to the chip as a prop and to the store as the selection. Pressing the
 * cross changes the store, but the chip stays, since it draws the prop.
 */
const chosen = (chip: Captioned): Story => ({
	render: () => <Chips chips={[chip]} />,
	decorators: [withSearch({ selectedPeer: chip[1] })]
});

export const All = () => <Chips chips={[USER, SIP, LONG]} />;
export const User = chosen(USER);
export const Sip = chosen(SIP);
export const LongUsername = chosen(LONG);
