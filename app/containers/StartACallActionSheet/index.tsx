/*
 * Lets the user set camera and microphone, then starts a call in a room or cancels it. The two
 * switches are local state and reach the store only with the call request. Whether it is ringing
 * is read from the store, so the title, the dial tone and the button follow the store and not the
 * press itself. Closing the sheet cancels a call that is still ringing.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import AvatarContainer from '@/containers/Avatar';
import { Button } from '@/containers/Button';
import { CallHeader } from '@/containers/CallHeader';
import { type UserData, useUserData } from '@/containers/calls/useUserData';
import { ERingerSounds, Ringer } from '@/containers/Ringer';
import { StatusContainer } from '@/containers/Status';
import i18n from '@/i18n';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { cancelCall, initVideoCall } from '@/store/actions/videoConf';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { CameraPreview } from './CameraPreview';

interface StartACallActionSheetProps {
	rid: string;
	/** The letter of the room's type. */
	roomType?: string;
}

/** Camera and microphone are set here, and the call begins. While it rings, it can be cancelled. */
export function StartACallActionSheet({ rid, roomType }: StartACallActionSheetProps) {
	const { colors } = useTheme();
	const calling = useAppSelector(state => state.videoConf.calling);
	const ownName = useAppSelector(state => getUserSelector(state).username) ?? '';
	// The camera starts off, so it is not opened until the user turns it on. The microphone starts
	// on.
	const [cam, setCam] = useState(false);
	const [mic, setMic] = useState(true);
	const callee = useUserData(rid);
	// The dial tone and the title "Calling" are for direct messages only. In other rooms a running
	// call shows just in the button, which becomes "Cancel".
	const direct = roomType === SubscriptionType.DIRECT;
	// The effect does nothing on mounting: it returns the function uncalled, as its cleanup. With
	// the empty list this runs when the sheet goes away, not each time the call's state changes.
	useEffect(() => cancelUnanswered, []);

	// The preview mounts CameraPreview only while the camera is switched on. Switching it off
	// unmounts that component, which closes the camera, and shows the callee again.
	return (
		<View style={styles.sheet}>
			{calling && direct && <Ringer ringer={ERingerSounds.DIALTONE} />}
			<CallHeader
				title={i18n.t(calling && direct ? 'Calling' : 'Start_a_call')}
				cam={cam}
				setCam={setCam}
				mic={mic}
				setMic={setMic}
				avatar={ownName}
				direct={direct}
			/>
			<View style={[styles.preview, { backgroundColor: colors.surfaceTint }]}>
				{cam ? <CameraPreview /> : <Callee rid={rid} {...callee} />}
			</View>
			{/* Two buttons, not one that changes: a second press on "Call" cancels nothing. */}
			{calling ? (
				<Button
					key='cancel'
					title={i18n.t('Cancel')}
					type='secondary'
					onPress={() => store.dispatch(cancelCall({}))}
					style={styles.button}
					testID='start-a-call-cancel'
				/>
			) : (
				<Button
					key='call'
					title={i18n.t('Call')}
					onPress={() => store.dispatch(initVideoCall({ cam, mic, direct, rid, uid: callee.uid }))}
					style={styles.button}
					testID='start-a-call-button'
				/>
			)}
		</View>
	);
}

/** Without the sheet nobody could end the ringing. */
function cancelUnanswered(): void {
	// Reads the store at the moment of closing. A value captured when the effect ran would still
	// be that of the first render, before any call was started here.
	if (store.getState().videoConf.calling) store.dispatch(cancelCall({}));
}

/** Who is called: a person or a whole room. */
function Callee({ rid, username, avatar, uid, type, direct }: UserData & { rid: string }) {
	const { colors } = useTheme();
	// Without a type there is no telling what avatar to draw, so the preview stays an empty tinted
	// box.
	if (!type) return null;
	// The presence dot appears only for a person whose id is known. The double negation makes the
	// condition a boolean, so that no bare string can end up in the View, where React Native
	// allows none.
	return (
		<View style={styles.callee}>
			<AvatarContainer text={avatar} size={96} rid={rid} type={type} accessible={false} />
			<View style={styles.nameRow}>
				{direct && !!uid && <StatusContainer id={uid} size={16} />}
				<Text numberOfLines={2} style={[styles.name, { color: colors.fontDefault }]}>
					{beginningOf(username, LONGEST_LINE)}
				</Text>
			</View>
		</View>
	);
}

/**
 * The preview takes half the sheet's width, and its hidden overflow cuts the camera picture to the
 * rounded corners.
 */
const styles = StyleSheet.create({
	sheet: { flex: 1, gap: 16, paddingHorizontal: 16, paddingBottom: 12 },
	preview: { flex: 1, width: '50%', alignSelf: 'center', borderRadius: 8, overflow: 'hidden' },
	callee: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, paddingHorizontal: 4 },
	nameRow: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 6 },
	name: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, ...sharedStyles.textThatWraps, fontSize: 16 },
	button: { marginBottom: 0 }
});
