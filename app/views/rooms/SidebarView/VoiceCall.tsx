/*
 * Shows the row that opens a new media call. Without the permission the row is gone, while a
 * running call only disables it.
 */
import { useNewMediaCall } from '@/containers/calls/useNewMediaCall';
import * as List from '@/containers/List';

/** Calls anybody. */
export function VoiceCall() {
	const { hasMediaCallPermission, isInActiveCall, openNewMediaCall } = useNewMediaCall();
	if (!hasMediaCallPermission) return null;
	return (
		<>
			<List.Item
				title='Voice_call'
				left={() => <List.Icon name='phone' />}
				onPress={openNewMediaCall}
				disabled={isInActiveCall}
				testID='sidebar-media-call'
			/>
			<List.Separator />
		</>
	);
}
