import * as List from '@/containers/List';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { isServerBelow } from '@/server/isServerAtLeast';
import { usePermissions } from '@/services/workspace/usePermissions';
import { ScreenRow } from './rows';
import type { RoomDetails } from './useRoomDetails';

/** Only among people who were let in can messages be encrypted. */
const ENCRYPTABLE = ['d', 'p'];

const PERMISSIONS = ['edit-room', 'toggle-room-e2e-encryption'] as const;

export function EncryptionSection({ room, isStored }: RoomDetails) {
	const [canEdit, canToggleEncryption] = usePermissions(PERMISSIONS, room.rid);
	const hasScreen = !!useOpenScreen('E2EEToggleRoomView');
	if (!hasScreen || !ENCRYPTABLE.includes(room.t)) return null;
	const isAllowed = isStored && (isServerBelow('3.11.0') ? canEdit : canToggleEncryption);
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
