/*
 * Works out every action that could apply to the room or person, drops those that don't, and shows
 * the rest as a row of buttons, with an action sheet for what doesn't fit. Both places are fed
 * from the same list, so its order decides which actions stay in the row and which move to the
 * sheet. The handlers for messages, ignoring, blocking and reporting come in as props, while those
 * for calls come from hooks.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { useNewMediaCall } from '@/containers/calls/useNewMediaCall';
import { useVideoConf } from '@/containers/calls/useVideoConf';
import { Touch } from '@/containers/Touch';
import { hasE2EEWarning } from '@/encryption/roomWarnings';
import i18n from '@/i18n';
import { Sdk } from '@/server/service';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '../params';
import type { PersonActions } from './usePersonActions';
import type { Subject } from './useSubject';

interface Button {
	readonly label: string;
	readonly iconName: IconName;
	readonly onPress: () => void;
	readonly danger?: boolean;
	/**
	 * Absent means enabled, in the row as well as in the sheet. A disabled button keeps its place
	 * and is greyed.
	 */
	readonly enabled?: boolean;
	/**
	 * False leaves the button out altogether, before places in the row are counted.
	 */
	readonly show: boolean;
}

type ShownSubject = Pick<Subject, 'room' | 'isStored' | 'roomFromRid' | 'isDirect' | 'itsMe' | 'user' | 'userId'>;

interface RoomInfoButtonsProps extends ShownSubject, PersonActions {
	/** The room from which the user has come. */
	fromRid?: string;
}

/** More would not fit beside each other. */
const MOST_SHOWN = 4;

/** What can be done with the room or the person at once. What finds no place in the row waits in a sheet. */
export function RoomInfoButtons(props: RoomInfoButtonsProps) {
	const { showActionSheet } = useActionSheet();
	const buttons = useButtons(props).filter(({ show }) => show);
	// The button for the rest needs a place of its own. Four buttons all stay; of five, three stay
	// beside "More" and two go to the sheet.
	const shown = buttons.length > MOST_SHOWN ? buttons.slice(0, MOST_SHOWN - 1) : buttons;
	// Starts where the row ends, so that no action is lost or offered twice. It is empty when
	// everything fits, and then there is no "More".
	const others = buttons.slice(shown.length);
	const showOthers = () =>
		showActionSheet({
			name: i18n.t('More'),
			options: others.map(({ label, iconName, onPress, danger, enabled = true }) => ({
				title: label,
				icon: iconName,
				onPress,
				danger,
				enabled
			}))
		});
	return (
		<View style={styles.row}>
			{shown.map(({ show: _, ...button }) => (
				<BaseButton key={button.label} {...button} />
			))}
			{others.length > 0 && <BaseButton label={i18n.t('More')} iconName='kebab' onPress={showOthers} />}
		</View>
	);
}

/**
 * Returns all the buttons, hidden ones included; the caller filters them. The hooks run whatever
 * the subject is, and only their results decide what is shown.
 */
function useButtons({ fromRid, ...props }: RoomInfoButtonsProps): Button[] {
	const { room, isStored, roomFromRid, isDirect, itsMe, user, userId = '', handleReportUser } = props;
	const { openNewMediaCall, hasMediaCallPermission, isInActiveCall } = useNewMediaCall(room.rid);
	const { callEnabled, disabledTooltip, showInitCallActionSheet } = useVideoConf(room.rid);

	/** Where blocking and ignoring count. */
	const place = roomFromRid ?? room;
	const isWarned = useE2EEWarning(place);
	/** The workspace knows people by their user names, and this one's may be yet to come. */
	const isNamed = !!userId && !!user.username;
	// About the place and not the subject: a person looked at from a channel is direct, yet the
	// place is no conversation. Ignoring needs this to be false and blocking needs it to be true,
	// so the two are never shown together.
	const isConversation = place.t === 'd';
	/** Whom the user blocks is noted in a conversation of theirs; without one the workspace would refuse. */
	const canBlock = isConversation && (isStored || !!roomFromRid);
	// True when the place has no other member than this person: ['a'] for 'a', but not ['a', 'b'].
	// An empty list counts as alone too, since `every` holds for it, while a missing list does
	// not.
	const isAlone = !!place.uids && place.uids.every(id => id === userId);
	// Ignoring, blocking and reporting all need this: a person, reached from some room, who isn't
	// alone in the place.
	const isFromRoom = isDirect && !!fromRid && !isAlone;
	return [
		{
			label: i18n.t('Message'),
			iconName: 'message',
			onPress: props.handleCreateDirectMessage,
			enabled: !isDirect || isStored || isNamed,
			show: true
		},
		{
			label: i18n.t('Voice_call'),
			iconName: 'phone',
			onPress: openNewMediaCall,
			enabled: !isInActiveCall,
			show: hasMediaCallPermission && !itsMe
		},
		{
			label: i18n.t('Video_call'),
			iconName: 'video',
			onPress: showInitCallActionSheet,
			enabled: !disabledTooltip && !isInActiveCall,
			show: !isWarned && callEnabled && !roomFromRid
		},
		{
			label: i18n.t(place.ignored?.includes(userId) ? 'Unignore' : 'Ignore'),
			iconName: 'ignore',
			onPress: props.handleIgnoreUser,
			show: !itsMe && isFromRoom && !isConversation
		},
		{
			label: i18n.t(place.blocker ? 'Unblock' : 'Block'),
			iconName: 'ignore',
			onPress: props.handleBlockUser,
			show: !itsMe && isFromRoom && canBlock
		},
		{
			label: i18n.t('Report'),
			iconName: 'warning',
			// The handler is optional. Without one the button isn't shown, so the `?.` mainly
			// satisfies the types.
			onPress: () => handleReportUser?.(),
			enabled: isNamed,
			danger: true,
			show: !itsMe && isFromRoom && !!handleReportUser && Sdk.isAtLeast('6.4.0')
		}
	];
}

/** Whether the room's messages can't be read on this device. */
function useE2EEWarning({ encrypted, E2EKey }: KnownRoom): boolean {
	// Read through a selector, so that the video call appears or goes when encryption is switched
	// while the view is open.
	const encryptionEnabled = useAppSelector(({ encryption }) => encryption.enabled);
	return hasE2EEWarning({ encryptionEnabled, roomEncrypted: encrypted, E2EKey }, Sdk);
}

/**
 * The test id comes from the icon and not from the label, so it stays the same in every language.
 * Ignoring and blocking share an icon and so an id, which works because they are never in the row
 * together.
 */
function BaseButton({ label, iconName, onPress, danger = false, enabled = true }: Omit<Button, 'show'>) {
	const { colors } = useTheme();
	// Being disabled outweighs danger: a report button that can't be pressed yet is grey, not red.
	const color = !enabled ? colors.fontDisabled : danger ? colors.fontDanger : colors.fontHint;
	return (
		<Touch
			onPress={onPress}
			enabled={enabled}
			accessibilityLabel={label}
			accessibilityRole='button'
			testID={`room-info-view-${iconName}`}
			style={styles.button}
		>
			<CustomIcon name={iconName} size={30} color={color} />
			<Text numberOfLines={1} style={[styles.label, { color }]}>
				{label}
			</Text>
		</Touch>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 8, paddingVertical: 16 },
	// Four of them stand beside each other on the narrowest phones, unless letters are large.
	button: { minWidth: 72, alignItems: 'center', gap: 4, paddingVertical: 4, borderRadius: 4 },
	label: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 14 }
});
