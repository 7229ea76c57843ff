/*
 * Offers two ways to hand a livechat on: to a department or to an agent. Each box opens PickerView
 * with a search function and a handler that dispatches the forwarding as soon as an option is
 * picked. Meanwhile the room is asked for, because its department is the value of the first picker
 * and its present agent is left out of the second.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { OrSeparator } from '@/containers/LoginServices/OrSeparator';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { getDepartments } from '@/server/calls/livechat';
import { getRoomInfo, type ServerRoom } from '@/server/calls/rooms';
import { usersAutoComplete } from '@/server/calls/users';
import type { ServerCalls } from '@/server/serverCalls';
import { useWorkspace } from '@/server/useWorkspace';
import { forwardRoom } from '@/store/actions/room';
import type { LivechatTransfer } from '@/store/types';
import { useTheme } from '@/theme/ThemeContext';
import { PAGE_SIZE } from '../PickerView';
import type { PickerViewParams } from '../params';
import { PickerBox } from './PickerBox';

type Search = PickerViewParams['onSearch'];

/** Hands a customer's chat on, as soon as a department or an agent is picked. */
export function ForwardLivechatView() {
	const { rid } = useAppRoute<'ForwardLivechatView'>().params;
	const { colors } = useTheme();
	const navigation = useAppNavigation();
	const dispatch = useDispatch();
	const workspace = useWorkspace();
	const { room, whenKnown } = useChat(rid, workspace);
	useSheetHeader({ title: i18n.t('Forward_Chat') });
	// The caller gives either departmentId or userId; the room's id is added here.
	const forward = (to: Omit<LivechatTransfer, 'roomId'>) => dispatch(forwardRoom(rid, { roomId: rid, ...to }));

	// The room may not be known yet when the box is pressed; the picker then opens without a
	// current value.
	const pickDepartment = () =>
		navigation.navigate('PickerView', {
			title: i18n.t('Forward_to_department'),
			value: room?.departmentId ?? undefined,
			onSearch: departments(workspace),
			onChangeValue: departmentId => forward({ departmentId })
		});
	// The search itself depends on who has the chat, so it gets a function to wait with, not the
	// room of this render.
	const pickAgent = () =>
		navigation.navigate('PickerView', {
			title: i18n.t('Forward_to_user'),
			onSearch: agents(workspace, whenKnown),
			onChangeValue: userId => forward({ userId })
		});

	return (
		<SafeAreaContainer testID='forward-livechat-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<View style={styles.content}>
				<PickerBox
					placeholder={i18n.t('Select_a_Department')}
					onPress={pickDepartment}
					testID='forward-livechat-view-department'
				/>
				<OrSeparator />
				<PickerBox placeholder={i18n.t('Select_a_User')} onPress={pickAgent} testID='forward-livechat-view-agent' />
			</View>
		</SafeAreaContainer>
	);
}

/** What the workspace knows of it now: somebody else may have forwarded it. */
function useChat(rid: string, workspace: ServerCalls) {
	const [room, setRoom] = useState<ServerRoom>();
	// The same answer as the state, but as a promise, for a search that must wait for it.
	const asked = useRef<Promise<ServerRoom | undefined>>(undefined);
	useEffect(() => {
		// Keeps a late answer from setting the room once the screen has gone or another chat or
		// workspace is asked about.
		let isGone = false;
		// A refused or failed request ends as undefined, so waiting for it doesn't fail and the
		// agents can still be searched.
		asked.current = getRoomInfo(rid, workspace).then(
			({ success, room: found }) => (success ? found : undefined),
			error => void log(error)
		);
		void asked.current.then(found => isGone || setRoom(found));
		return () => {
			isGone = true;
		};
	}, [rid, workspace]);
	// The ref is read at the time of the call, so a picker that is already open follows the latest
	// request.
	return { room, whenKnown: async () => asked.current };
}

const departments =
	(workspace: ServerCalls): Search =>
	async (text, offset) => {
		// The page size is the picker's own, so that the count fits the offsets it passes.
		const answer = await getDepartments({ text, offset, count: PAGE_SIZE }, workspace);
		if (!answer.success) throw new Error('The departments did not come');
		const { departments: found = [], total } = answer;
		return { data: found.map(({ _id, name = '' }) => ({ label: name, value: _id })), total };
	};

/** Those who could answer now, without the one who has the chat. */
const agents =
	(workspace: ServerCalls, chat: () => Promise<ServerRoom | undefined>): Search =>
	async term => {
		const servedBy = (await chat())?.servedBy?._id;
		// The last condition is there only if the chat's agent is known: for 'a1' it is { _id: {
		// $ne: 'a1' } }, and spreading undefined adds nothing.
		const conditions = {
			status: { $ne: 'offline' },
			statusLivechat: 'available',
			...(servedBy && { _id: { $ne: servedBy } })
		};
		const { success, items = [] } = await usersAutoComplete({ term, conditions }, workspace);
		if (!success) throw new Error('The agents did not come');
		// There is no total here, and the offset isn't used: the term alone decides the answer.
		return { data: items.map(({ _id = '', username = '' }) => ({ label: username, value: _id })) };
	};

const styles = StyleSheet.create({ content: { padding: 16 } });
