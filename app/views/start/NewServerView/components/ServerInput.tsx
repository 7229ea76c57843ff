/*
 * Ties the address field to the form's workspaceUrl and, once there is a history, puts a clock
 * button beside it. The button opens an action sheet with the earlier addresses, and what is
 * chosen or deleted there goes back to the caller through the callbacks. Sending and the error
 * text are the caller's as well.
 */
import { useState } from 'react';
import type { Control } from 'react-hook-form';
import { StyleSheet } from 'react-native';
import { hideActionSheetRef, showActionSheetRef } from '@/containers/ActionSheet';
import { CustomIcon } from '@/containers/CustomIcon';
import { ControlledFormTextInput } from '@/containers/TextInput';
import { Touch } from '@/containers/Touch';
import type { ServersHistory } from '@/database/models/servers/ServersHistory';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';
import type { WorkspaceForm } from '../useWorkspaceForm';
import { ServersHistoryActionSheetContent } from './ServersHistoryActionSheetContent';

interface ServerInputProps {
	control: Control<WorkspaceForm>;
	error?: string;
	onChangeText: (text: string) => void;
	onSubmit: () => void;
	serversHistory: ServersHistory[];
	onPressServerHistory: (item: ServersHistory) => void;
	onDelete: (item: ServersHistory) => void;
}

/** The field for a workspace's address, with the addresses used before at its side. */
export function ServerInput({
	control,
	error,
	onChangeText,
	onSubmit,
	serversHistory,
	onPressServerHistory,
	onDelete
}: ServerInputProps) {
	const { colors } = useTheme();
	// An error turns the border red only while the field is without focus, so it isn't red while
	// somebody corrects the address.
	const [isFocused, setIsFocused] = useState(false);
	const hasHistory = serversHistory.length > 0;

	function openHistory(): void {
		// Wraps a callback so that the sheet closes after it has run. Deleting closes it too: the
		// sheet's content was created with the list as it was on opening and wouldn't lose the
		// deleted row.
		const thenHide = (act: (item: ServersHistory) => void) => (item: ServersHistory) => {
			act(item);
			hideActionSheetRef();
		};
		showActionSheetRef({
			name: i18n.t('Workspaces'),
			children: (
				<ServersHistoryActionSheetContent
					serversHistory={serversHistory}
					onPressServerHistory={thenHide(onPressServerHistory)}
					onDelete={thenHide(onDelete)}
				/>
			)
		});
	}

	return (
		<ControlledFormTextInput
			control={control}
			name='workspaceUrl'
			label={i18n.t('Workspace_URL')}
			required
			onChangeText={onChangeText}
			onSubmitEditing={onSubmit}
			onFocus={() => setIsFocused(true)}
			onBlur={() => setIsFocused(false)}
			returnKeyType='send'
			keyboardType='url'
			textContentType='URL'
			clearButtonMode='while-editing'
			error={error}
			inputStyle={!!error && !isFocused && { borderColor: colors.fontDanger }}
			containerStyle={hasHistory && styles.besideHistory}
			// Held by the field itself, it stays level with it whatever the length of the error below.
			left={
				hasHistory && (
					<Touch
						accessible
						accessibilityLabel={i18n.t('Open_servers_history')}
						onPress={openHistory}
						rectButtonStyle={styles.history}
						testID='servers-history-button'
					>
						<CustomIcon name='clock' size={32} color={colors.fontInfo} />
					</Touch>
				)
			}
			testID='new-server-view-input'
		/>
	);
}

/**
 * Used twice, and both must agree: the container gives up 44 at its end, and the button is pushed
 * 44 beyond the field's end into that space. With no history neither applies and the field takes
 * the full width.
 */
const HISTORY_WIDTH = 44;

const styles = StyleSheet.create({
	besideHistory: { paddingEnd: HISTORY_WIDTH },
	history: { position: 'absolute', end: -HISTORY_WIDTH }
});
