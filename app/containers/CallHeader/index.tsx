/*
 * Shows a call's title with the camera and microphone switches above a row with the picture,
 * status and name. The caller owns both switch values: a press only reports the opposite value
 * through setCam or setMic, and the change shows once new props arrive. The store's calling flag
 * locks both switches and, in a direct call, brings up the moving dots.
 */
import { StyleSheet, Text, View } from 'react-native';
import AvatarContainer from '@/containers/Avatar';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { StatusContainer } from '@/containers/Status';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { DotsLoader } from './DotsLoader';

interface CallHeaderProps {
	title: string;
	cam: boolean;
	setCam: (isOn: boolean) => void;
	mic: boolean;
	setMic: (isOn: boolean) => void;
	/** What the picture is drawn from. */
	avatar: string;
	/** The call is between two people. */
	direct: boolean;
	/** The other person's. */
	uid?: string;
	/**
	 * Without a name the lower row holds just the picture, at 28 instead of 36.
	 */
	name?: string;
}

/** What a call is about, and whether it begins with camera and microphone. They are settled once it rings. */
export function CallHeader({ title, cam, setCam, mic, setMic, avatar, direct, uid, name }: CallHeaderProps) {
	const { colors } = useTheme();
	// Locks the switches in every kind of call, whereas the dots also need direct.
	const calling = useAppSelector(state => state.videoConf.calling);
	// The status needs a name, a direct call and a uid together. In a call that isn't direct there
	// is no status to keep the name off the picture, so the name gets its own margin from
	// styles.apart.
	return (
		<View style={styles.rows}>
			<View style={styles.row}>
				<Text numberOfLines={1} style={[styles.title, { color: colors.fontDefault }]}>
					{title}
				</Text>
				{calling && direct && <DotsLoader />}
				<View style={styles.toggles}>
					<Toggle
						isOn={cam}
						isLocked={calling}
						icon={cam ? 'camera-filled' : 'camera-disabled'}
						label={i18n.t(cam ? 'Turn_camera_off' : 'Turn_camera_on')}
						onPress={() => setCam(!cam)}
						testID='call-header-camera'
					/>
					<Toggle
						isOn={mic}
						isLocked={calling}
						icon={mic ? 'mic' : 'mic-off'}
						label={i18n.t(mic ? 'Turn_mic_off' : 'Turn_mic_on')}
						onPress={() => setMic(!mic)}
						testID='call-header-microphone'
					/>
				</View>
			</View>
			<View style={styles.row}>
				<AvatarContainer text={avatar} size={name ? 36 : 28} accessible={false} />
				{!!name && direct && !!uid && <StatusContainer id={uid} size={16} style={styles.status} />}
				{!!name && (
					<Text numberOfLines={1} style={[styles.name, !direct && styles.apart, { color: colors.fontDefault }]}>
						{beginningOf(name, LONGEST_LINE)}
					</Text>
				)}
			</View>
		</View>
	);
}

interface ToggleProps {
	isOn: boolean;
	/**
	 * Stops presses but leaves isOn visible, so the user can still see what the call began with.
	 */
	isLocked: boolean;
	icon: IconName;
	/**
	 * Names what a press will do, not the present state: while the camera is on it offers to turn
	 * it off.
	 */
	label: string;
	onPress: () => void;
	testID: string;
}

function Toggle({ isOn, isLocked, icon, label, onPress, testID }: ToggleProps) {
	const { colors } = useTheme();
	// Gives background and icon color for the four combinations. On and unlocked is the primary
	// fill with a light icon, and on and locked is the pale disabled fill with a dark one. When
	// off there is no fill, and locking only makes the icon fainter.
	const [background, color] = isOn
		? isLocked
			? [colors.buttonBackgroundSecondaryDisabled, colors.strokeExtraDark]
			: [colors.buttonBackgroundPrimaryDefault, colors.surfaceLight]
		: ['transparent', isLocked ? colors.strokeLight : colors.strokeExtraDark];
	return (
		<Touch
			onPress={onPress}
			disabled={isLocked}
			hitSlop={BUTTON_HIT_SLOP}
			accessibilityLabel={label}
			style={[styles.toggle, { backgroundColor: background }]}
			testID={testID}
		>
			<CustomIcon name={icon} size={24} color={color} />
		</Touch>
	);
}

/**
 * The switches take up the remaining width and sit at its end, while title and name may shrink so
 * that a long one is cut instead of pushing its neighbours out.
 */
const styles = StyleSheet.create({
	rows: { gap: 4 },
	row: { flexDirection: 'row', alignItems: 'center' },
	title: { ...sharedStyles.textBold, flexShrink: 1, fontSize: 14 },
	toggles: { flex: 1, flexDirection: 'row', justifyContent: 'flex-end', gap: 8, marginStart: 12 },
	toggle: { padding: 4, borderRadius: 4 },
	status: { marginStart: 8, marginEnd: 6 },
	name: { ...sharedStyles.textBold, flexShrink: 1, fontSize: 16 },
	apart: { marginStart: 8 }
});
