/** Draws what a workspace's apps show, in messages and in forms of their own. */
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { ListSeparator } from '@/containers/List/ListSeparator';
import { SafePart } from '@/containers/SafePart';
import {
	ConditionalBlockFiltersEngine,
	type PieceProps,
	type Pieces,
	UiKitParserMessage,
	UiKitParserModal,
	uiKitMessage,
	uiKitModal
} from '@/ui-kit';
import type { Block } from '@/ui-kit/pieces';
import { Actions } from './blocks/Actions';
import { Context } from './blocks/Context';
import { InfoCard } from './blocks/InfoCard';
import { Input } from './blocks/Input';
import { Section } from './blocks/Section';
import { VideoConferenceBlock } from './blocks/VideoConferenceBlock';
import { Finder } from './elements/Finder';
import { IconButton, IconElement } from './elements/Icon';
import { Image } from './elements/Image';
import { Overflow } from './elements/Overflow';
import { PlainInput } from './elements/PlainInput';
import { DatePicker, TimePicker } from './elements/pickers';
import { LinearScale, MultiStaticSelect, Select, ToggleSwitch } from './elements/selects';
import { MarkdownText, PlainText } from './elements/Texts';
import { ButtonElement } from './elements/UIKitButton';
import { KitContext, type KitContextValue } from './KitContext';

const Divider = () => (
	<View style={styles.divider}>
		<ListSeparator />
	</View>
);

/**
 * A conference block without a call id draws nothing.
 */
const Conference = ({ piece: { callId } }: PieceProps<Block>) =>
	callId ? <VideoConferenceBlock callId={callId} /> : null;

/**
 * Which component draws which type, by the names apps use. Several types may share one: radio
 * buttons open the same list as a static select, and all six selects of users, channels and
 * conversations are a `Finder`. Types that only forms can draw are left out here and added in
 * `ModalParser`.
 */
const pieces: Pieces = {
	section: Section,
	actions: Actions,
	context: Context,
	divider: Divider,
	image: Image,
	info_card: InfoCard,
	video_conf: Conference,
	button: ButtonElement,
	overflow: Overflow,
	datepicker: DatePicker,
	time_picker: TimePicker,
	static_select: Select,
	radio_button: Select,
	multi_static_select: MultiStaticSelect,
	checkbox: MultiStaticSelect,
	toggle_switch: ToggleSwitch,
	linear_scale: LinearScale,
	users_select: Finder,
	channels_select: Finder,
	conversations_select: Finder,
	multi_users_select: Finder,
	multi_channels_select: Finder,
	multi_conversations_select: Finder,
	icon: IconElement,
	icon_button: IconButton,
	plain_text: PlainText,
	mrkdwn: MarkdownText
};

/**
 * Messages may have info cards on top of the layout blocks the base class allows. The set is there
 * only once `super` has run, so the order matters.
 */
class MessageParser extends UiKitParserMessage {
	constructor() {
		super(pieces);
		this.allowedLayoutBlockTypes.add('info_card');
	}
}

/**
 * Spreads the shared table into a new one, so that the two input types become known to forms
 * without reaching messages.
 */
class ModalParser extends UiKitParserModal {
	constructor() {
		super({ ...pieces, input: Input, plain_text_input: PlainInput });
	}
}

/**
 * One parser for each surface, made when the module loads and shared by everything drawn with it.
 * `pieces` has to stand above, as the constructors read it at once.
 */
export const messageParser = new MessageParser();
export const modalParser = new ModalParser();

/** The elements of a message's blocks; none when there is nothing that can be shown. */
export const UiKitMessage = uiKitMessage(messageParser, { engine: ConditionalBlockFiltersEngine.CORVANECHAT });
export const UiKitModal = uiKitModal(modalParser);

/**
 * `render` decides the surface: `UiKitMessage` or `UiKitModal`. The component reads `key` and the
 * `piece` prop from each element it returns, and wraps each in a `SafePart` of its own.
 */
interface UiKitComponentProps {
	render: (blocks: readonly unknown[]) => ReactElement[];
	blocks: readonly unknown[];
}

/** Places a surface as a component. */
export const UiKitComponent = ({ render, blocks }: UiKitComponentProps) =>
	render(blocks).map(block => (
		<SafePart key={block.key} shown={(block.props as PieceProps).piece}>
			{block}
		</SafePart>
	));

interface Surface {
	readonly blocks: readonly unknown[];
}

/**
 * Takes the context first and returns a component for the blocks. Keep the result where it is used
 * as a component: each call makes a new type, and React mounts everything below anew, losing its
 * state, when the type changes between renders.
 */
export const messageBlockWithContext =
	(context: KitContextValue) =>
	({ blocks }: Surface) => (
		<KitContext value={context}>
			<UiKitComponent render={UiKitMessage} blocks={blocks} />
		</KitContext>
	);

/**
 * Here the props are the context: values, errors and handlers arrive beside `blocks`, and the
 * whole object is passed down to the elements.
 */
export const ModalBlockWithContext = (context: KitContextValue & Surface) => (
	<KitContext value={context}>
		<UiKitComponent render={UiKitModal} blocks={context.blocks} />
	</KitContext>
);

const styles = StyleSheet.create({ divider: { width: '100%', marginBottom: 16 } });
