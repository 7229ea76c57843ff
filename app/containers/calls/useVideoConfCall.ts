import { useEffect, useState } from 'react';
import { loadedRoom, queryRoom } from '@/database/lookups/subscriptions';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { isReadOnly } from '@/helpers/roomRights';
import { isRoomFederated } from '@/helpers/rooms';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SubscriptionType } from '@/store/enums';
import type { PublicSettings } from '@/store/publicSettings';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';

interface VideoConfCallRight {
	/** The room offers conferences to the user. */
	readonly callEnabled: boolean;
	/** Not at the moment, or not in a room of this kind. */
	readonly disabledTooltip: boolean;
	/** The letter of the room's type, once the room has been found. */
	readonly roomType?: string;
}

const PERMISSIONS = ['call-management'] as const;

/** Whether the user may begin a conference in the room. */
export function useVideoConfCall(rid: string): VideoConfCallRight {
	const room = useCalledRoom(rid);
	const [mayCall = false] = usePermissions(PERMISSIONS, rid);
	const posters = useAppSelector(({ permissions }) => permissions['post-readonly']);
	const user = useAppSelector(getUserSelector);
	const isManaged = useAppSelector(({ server }) =>
		compareServerVersion(server.version, 'greaterThanOrEqualTo', '5.0.0')
	);
	const isOffered = useAppSelector(({ settings }) => !!room && (isManaged ? offers : offersJitsi)(settings, room));

	const { t: roomType } = room ?? {};
	if (!room || !isOffered || !isManaged) return { callEnabled: isOffered, disabledTooltip: false, roomType };
	const isAlone = room.uids?.length === 1;
	const isMuted = !!user.username && !!room.muted?.includes(user.username);
	const callEnabled = mayCall && !isAlone && !isMuted;
	const isBarred = isRoomFederated(room) || isReadOnly(room, user, posters);
	return { callEnabled, disabledTooltip: callEnabled && isBarred, roomType };
}

type CalledRoom = RoomFields<'t' | 'teamMain'>;

/** A setting that the workspace doesn't have bars nobody. */
function offers(settings: Partial<PublicSettings>, { t, teamMain }: CalledRoom): boolean {
	if (t === SubscriptionType.OMNICHANNEL) return settings.Omnichannel_call_provider === 'default-provider';
	if (t === SubscriptionType.DIRECT) return settings.VideoConf_Enable_DMs !== false;
	if (teamMain) return settings.VideoConf_Enable_Teams !== false;
	return settings[t === SubscriptionType.GROUP ? 'VideoConf_Enable_Groups' : 'VideoConf_Enable_Channels'] !== false;
}

function offersJitsi(settings: Partial<PublicSettings>, { t, teamMain }: CalledRoom): boolean {
	if (t === SubscriptionType.DIRECT) return !!settings.Jitsi_Enabled;
	if (t !== SubscriptionType.CHANNEL && t !== SubscriptionType.GROUP) return false;
	return !!settings[teamMain ? 'Jitsi_Enable_Teams' : 'Jitsi_Enable_Channels'];
}

const COLUMNS = ['t', 'uids', 'muted', 'unmuted', 'ro', 'archived', 'team_main', 'federated', 'roles'];

/** As its row holds it, now and whenever one of these columns changes. */
function useCalledRoom(rid: string): RoomFields | undefined {
	const [known, setKnown] = useState(() => {
		const row = loadedRoom(rid);
		return row && { rid, room: row.asPlain() };
	});
	useEffect(() => {
		const watch = queryRoom(rid)
			?.observeWithColumns(COLUMNS)
			.subscribe(([row]) => {
				setKnown(row && { rid, room: row.asPlain() });
			});
		return () => watch?.unsubscribe();
	}, [rid]);
	return known?.rid === rid ? known.room : undefined;
}
