/*
 * Lists a room's uploads in a strip laid over the top of its parent, each one either running or
 * failed. A database subscription turns the rows into plain copies, and those drive everything
 * that is drawn. Cancelling first hands the text that was to go with the file back to the caller,
 * then cancels the upload; trying again sends the same upload anew. Because rows shift while the
 * user is aiming, a press on the cross is first matched to the entry that was meant.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect, useMemo, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { useAltTextSupported } from '@/containers/room/useAltTextSupported';
import { Touch } from '@/containers/Touch';
import type { Upload } from '@/database/models/workspace/Upload';
import { UPLOADS_TABLE } from '@/database/tables';
import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { useWorkspace } from '@/server/useWorkspace';
import { cancelUpload, sendFileMessage, UploadNotStarted } from '@/services/uploads/sendFileMessage';
import { readUploadNote } from '@/services/uploads/uploadRows';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useStoodThere } from '@/views/rooms/RoomsListView/useStoodThere';

/**
 * Four rows of the least height with their gaps take 4 × 54 + 3 × 4 = 228, and a fifth begins at
 * 232. So 14 of the fifth still show, which hints that the list scrolls.
 */
const MOST_HEIGHT = 246;

/** The files on their way to the room, and those that didn't get there. */
export function UploadProgress({ rid, giveBack }: { rid: string; giveBack: GiveBack }) {
	const workspace = useWorkspace();
	const { colors } = useTheme();
	const altTextSupported = useAltTextSupported();
	const uploads = useUploads(rid, workspace);
	// `rid` holds the upload's id here, not the room's: it is the key that tells one entry from
	// another in `useStoodThere`. The memo keeps the same array until the uploads change, so a
	// render for another reason doesn't look like a moved list.
	const entries = useMemo(() => uploads.map(upload => ({ rid: upload.id, upload })), [uploads]);
	// Those below move up whenever one has arrived.
	const { notePress, onScroll, meant } = useStoodThere(entries);
	// This has to stay below all the hooks, since their number may not differ between an empty
	// list and a filled one.
	if (!uploads.length) return null;

	// The text is read and given back before the cancel begins, so it doesn't depend on how that
	// ends. The description counts as text only where alt text isn't supported: with a message
	// "Hi" and a description "A cat", a workspace with alt text gives back "Hi" alone. With
	// neither, `giveBack` isn't called.
	function cancel(upload: ShownUpload): void {
		const { msg } = readUploadNote(upload.id, workspace.database);
		const caption = altTextSupported ? undefined : upload.description;
		const text = [msg, caption].filter(Boolean).join('');
		if (text) giveBack(text, upload);
		cancelUpload(upload, rid, workspace).catch(log);
	}
	return (
		<ScrollView
			style={[styles.strip, { backgroundColor: colors.surfaceRoom }]}
			onScroll={onScroll}
			scrollEventThrottle={16}
			testID='room-view-uploads'
		>
			<View style={styles.items} onStartShouldSetResponderCapture={notePress}>
				{entries.map(entry => {
					const { upload } = entry;
					// `meant` may answer with another entry than the one drawn here, or with none,
					// and then nothing is cancelled. Use its answer, not `upload`, for anything
					// that a press on the cross does.
					const onCancel = () => {
						const wanted = meant(entry);
						if (wanted) cancel(wanted.upload);
					};
					return upload.error ? (
						<FailedUpload key={upload.id} upload={upload} rid={rid} workspace={workspace} onCancel={onCancel} />
					) : (
						<RunningUpload key={upload.id} upload={upload} onCancel={onCancel} />
					);
				})}
			</View>
		</ScrollView>
	);
}

/** The rows as they are at one moment, since the rows themselves stay the same objects. */
type ShownUpload = ReturnType<typeof valuesOf>;

/**
 * Each call makes a new object, so React sees a change even though the database keeps changing the
 * same row. `path` falls back to a string so that users of the copy needn't deal with null.
 */
const valuesOf = (row: Upload) => ({
	...row.asPlain(),
	path: row.path ?? '',
	progress: row.progress,
	error: row.error
});

/**
 * The list is empty until the database first answers, so the strip isn't drawn before that.
 */
function useUploads(rid: string, workspace: ConnectedWorkspace): ShownUpload[] {
	const [uploads, setUploads] = useState<ShownUpload[]>([]);
	useEffect(() => {
		// Besides rows that come or go, only changes of the named columns lead to a new list. A
		// further column that the strip should follow must be added here.
		const watch = workspace.database
			.get(UPLOADS_TABLE)
			.query(Q.where('rid', rid))
			.observeWithColumns(['progress', 'error'])
			.subscribe(rows => setUploads(rows.map(valuesOf)));
		// Without this, a switch to another room or workspace would leave the old query still
		// writing its rows into the state.
		return () => watch.unsubscribe();
	}, [rid, workspace]);
	return uploads;
}

/** Takes the text that was to go along with a file, and where the file was meant for. */
type GiveBack = (text: string, upload: Pick<ShownUpload, 'name' | 'tmid'>) => void;

interface UploadItemProps {
	upload: ShownUpload;
	onCancel: () => void;
}

/**
 * `progress` is used as a percentage as it stands: 45 makes the bar 45% wide and is read out as
 * 45. Being offline only adds a line of text; the row and its cross stay.
 */
function RunningUpload({ upload, onCancel }: UploadItemProps) {
	const { colors } = useTheme();
	const isConnected = useAppSelector(({ meteor }) => meteor.connected);
	const label = joinTexts('words', i18n.t('Uploading'), upload.name);
	return (
		<View style={[styles.item, { backgroundColor: colors.surfaceTint, borderColor: colors.strokeLight }]}>
			<CustomIcon name='attach' size={20} color={colors.fontSecondaryInfo} />
			<View style={styles.lines}>
				<Text numberOfLines={1} style={[styles.text, { color: colors.fontDefault }]}>
					{label}
				</Text>
				{!isConnected && (
					<Text style={[styles.reason, { color: colors.fontSecondaryInfo }]}>{i18n.t('Waiting_for_network')}</Text>
				)}
			</View>
			<CloseButton onPress={onCancel} />
			<View
				role='progressbar'
				aria-label={label}
				aria-valuenow={upload.progress}
				style={[styles.bar, { width: `${upload.progress}%`, backgroundColor: colors.badgeBackgroundLevel2 }]}
			/>
		</View>
	);
}

interface FailedUploadProps extends UploadItemProps {
	rid: string;
	workspace: ConnectedWorkspace;
}

function FailedUpload({ upload, rid, workspace, onCancel }: FailedUploadProps) {
	const { colors } = useTheme();
	// The reason is read anew at each render and not watched, so it shows up with the render that
	// the change of `error` causes. Without one the line is left out.
	const { reason } = readUploadNote(upload.id, workspace.database);
	// The stored upload itself serves as the file to send, and a null `tmid` becomes undefined for
	// a file outside a thread. An `UploadNotStarted` is told to the user at once, as this row
	// wouldn't show it.
	const tryAgain = () =>
		sendFileMessage(rid, upload, upload.tmid ?? undefined, workspace, true).catch(error => {
			// Any other failure stands here again.
			if (error instanceof UploadNotStarted) tellFailure(error);
			else log(error);
		});
	return (
		<View style={[styles.item, { backgroundColor: colors.surfaceTint, borderColor: colors.strokeLight }]}>
			<CustomIcon name='warning' size={20} color={colors.fontDanger} />
			<View style={styles.lines}>
				<Text numberOfLines={1} style={[styles.text, { color: colors.fontDefault }]}>
					{joinTexts('words', i18n.t('Error_uploading'), upload.name)}
				</Text>
				{!!reason && <Text style={[styles.reason, { color: colors.fontDanger }]}>{reason}</Text>}
				<Touch onPress={tryAgain} hitSlop={8} accessibilityLabel={i18n.t('Try_again')} style={styles.tryAgain}>
					<Text style={[styles.again, { color: colors.fontInfo }]}>{i18n.t('Try_again')}</Text>
				</Touch>
			</View>
			<CloseButton onPress={onCancel} />
		</View>
	);
}

/**
 * The icon of 20 gets 12 more on each side, so a target of 44 can be touched.
 */
function CloseButton({ onPress }: { onPress: () => void }) {
	const { colors } = useTheme();
	return (
		<Touch onPress={onPress} hitSlop={12} accessibilityLabel={i18n.t('Cancel_upload')}>
			<CustomIcon name='close' size={20} color={colors.fontSecondaryInfo} />
		</Touch>
	);
}

/**
 * `start` instead of `left` lets the bar grow from the right in right-to-left languages. `flex: 1`
 * on the lines leaves the icon and the cross their own width however long the file's name is.
 */
const styles = StyleSheet.create({
	strip: { position: 'absolute', zIndex: 1, top: 0, left: 0, right: 0, maxHeight: MOST_HEIGHT },
	items: { gap: 4 },
	item: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 12,
		minHeight: 54,
		paddingVertical: 6,
		paddingHorizontal: 16,
		borderWidth: hairlineWidth
	},
	lines: { flex: 1, alignItems: 'flex-start' },
	text: { ...sharedStyles.textRegular, flexShrink: 1, flexGrow: 1, fontSize: 16, lineHeight: 20 },
	reason: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 18 },
	tryAgain: { borderRadius: 4 },
	again: { ...sharedStyles.textMedium, fontSize: 14, lineHeight: 20 },
	bar: { position: 'absolute', bottom: 0, start: 0, height: 3 }
});
