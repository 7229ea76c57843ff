/*
 * Shows whether the room is encrypted and leads to the screen that changes it. The section is
 * absent when the app has no such screen or when the room's type isn't one of the E2E_ROOM_TYPES.
 */
import * as List from '@/containers/List';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { E2E_ROOM_TYPES } from '@/lib/e2eConstants';
import { Sdk } from '@/server/service';
import { usePermissions } from '@/services/workspace/usePermissions';
import { ScreenRow } from './rows';
import type { RoomDetails } from './useRoomDetails';

/**
 * The answers are taken apart by position below, so the order matters.
 */
const PERMISSIONS = ['edit-room', 'toggle-room-e2e-encryption'] as const;

export function EncryptionSection({ room, isStored }: RoomDetails) {
	const [canEdit, canToggleEncryption] = usePermissions(PERMISSIONS, room.rid);
	const hasScreen = !!useOpenScreen('E2EEToggleRoomView');
	if (!hasScreen || !(room.t in E2E_ROOM_TYPES)) return null;
	// The deciding right depends on the server: 3.10.0 asks for edit-room, 3.11.0 and later for
	// toggle-room-e2e-encryption. A room that isn't stored keeps the row disabled.
	const isAllowed = isStored && (Sdk.isBelow('3.11.0') ? canEdit : canToggleEncryption);
	return (
		<List.Section>
			<List.Separator />
			<ScreenRow
				title='E2E_Encryption'
				subtitle={i18n.t(room.encrypted ? 'Enabled' : 'Disabled')}
				icon='encrypted'
				disabled={!isAllowed}
				screen='E2EEToggleRoomView'
				params={{ rid: room.rid }}
			/>
		</List.Section>
	);
}
